import { createHash } from "node:crypto";
import { readdirSync, readFileSync } from "node:fs";
import { join, resolve } from "node:path";

const anImport = /\b(?:from|import) ?\(?"[^."][^"]*"/g;

/**
 * Where Vite keeps the packages that it has made ready for the browser: a folder for each set of imports. With what
 * was kept for an earlier set it would meet a new import in the middle of a test, and load all running tests again.
 */
export function viteCache(): string {
  const imports = ["app", "packages"].flatMap(sourcesIn).flatMap((path) => {
    return readFileSync(path, "utf8").match(anImport) ?? [];
  });
  const set = [...new Set(imports)].sort().join();
  return resolve("node_modules/.vite", createHash("sha256").update(set).digest("hex").slice(0, 12));
}

function sourcesIn(folder: string): string[] {
  const paths = readdirSync(folder, { recursive: true, encoding: "utf8" });
  return paths.filter((path) => /^(?!.*node_modules).+\.tsx?$/.test(path)).map((path) => join(folder, path));
}
