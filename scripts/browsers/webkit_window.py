#!/usr/bin/python3
"""A window of WebKit with nothing but the page, of the width and height that it is told."""
import sys

import gi

gi.require_version("Gtk", "3.0")
gi.require_version("WebKit2", "4.1")
from gi.repository import Gtk, WebKit2

width, height = map(int, sys.argv[1:3])


def open_window(_session=None):
    view = WebKit2.WebView(web_context=context, is_controlled_by_automation=True)
    window = Gtk.Window(decorated=False)
    window.set_default_size(width, height)
    window.add(view)
    window.show_all()
    window.present()
    view.grab_focus()
    view.connect("close", Gtk.main_quit)
    return view


context = WebKit2.WebContext.new_ephemeral()
context.set_automation_allowed(True)
context.connect("automation-started", lambda _, session: session.connect("create-web-view", open_window))
Gtk.main()
