"""Reads what stands in a window. Its questions go out side by side: one after another they would outlast many a page."""
from collections import namedtuple

from gi.repository import Gio, GLib

Thing = namedtuple('Thing', 'name x y can_tap')

# Newer systems call a push button just a button.
KEYS = {'push button', 'button', 'toggle button', 'check box', 'radio button', 'page tab', 'list item', 'entry'}
ENABLED = 1 << 8
MILLISECONDS = 10_000

ROOT = '/org/a11y/atspi/accessible/root'
PART = 'org.a11y.atspi.Accessible'
ROLE = (PART, 'GetRoleName', None)
PARTS = (PART, 'GetChildren', None)
STATES = (PART, 'GetState', None)
NAME = ('org.freedesktop.DBus.Properties', 'Get', GLib.Variant('(ss)', (PART, 'Name')))
PLACE = ('org.a11y.atspi.Component', 'GetExtents', GLib.Variant('(u)', (0,)))


def bus_of_accessibility():
    session = Gio.bus_get_sync(Gio.BusType.SESSION)
    address, = session.call_sync('org.a11y.Bus', '/org/a11y/bus', 'org.a11y.Bus', 'GetAddress', None, None, Gio.DBusCallFlags.NONE, -1)
    flags = Gio.DBusConnectionFlags.AUTHENTICATION_CLIENT | Gio.DBusConnectionFlags.MESSAGE_BUS_CONNECTION
    return Gio.DBusConnection.new_for_address_sync(address, flags)


class Look:
    """One look at all windows of a program."""

    def __init__(self, bus, program):
        self._bus = bus
        self._program = program
        self._unanswered = 0
        self._answers = {}
        self._enter(ROOT)
        while self._unanswered:
            GLib.MainContext.default().iteration()

    def things(self, path=ROOT):
        """Keys and texts, in their order."""
        for _, part in self._answers.get((path, PARTS), ()):
            yield from self.things(part)
        name, place, states = (self._answers.get((path, question)) for question in (NAME, PLACE, STATES))
        if None not in (name, place, states):
            x, y, width, height = place
            can_tap = self._answers[path, ROLE] in KEYS and states[0] & ENABLED != 0
            yield Thing(name, x + width // 2, y + height // 2, can_tap)

    def _enter(self, path):
        def ask_on(role):
            if role in KEYS or role == 'label':
                for question in (NAME, PLACE, STATES):
                    self._ask(path, question)
            else:
                self._ask(path, PARTS, lambda parts: [self._enter(part) for _, part in parts])

        self._ask(path, ROLE, ask_on)

    def _ask(self, path, question, go_on=lambda _: None):
        def hear(bus, result):
            self._unanswered -= 1
            try:
                self._answers[path, question], = bus.call_finish(result)
            except GLib.Error:
                return  # It has just left the screen.
            go_on(self._answers[path, question])

        self._unanswered += 1
        self._bus.call(self._program, path, *question, None, Gio.DBusCallFlags.NONE, MILLISECONDS, None, hear)
