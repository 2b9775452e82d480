/** Shops and services whose charges look like work on a house. */
export const hardware =
  /home depot|\blowe.?s|ace hardware|menards|true value|sherwin|harbor freight|floor ?& ?decor|84 lumber|ferguson|roto.?rooter|terminix|orkin/i;

/** Names of categories that look like it. */
export const repairCategory = /repair|maintenance|improvement|lawn|landscap|pest|hardware/i;
