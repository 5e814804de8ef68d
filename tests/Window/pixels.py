"""Reads a window's pixels from the screen, through the library that xdotool needs too."""
import ctypes
from ctypes import POINTER, byref, c_int, c_uint, c_ulong, c_void_p

BYTES_A_PIXEL = 4
ALL_PLANES = 0xFFFFFFFF
WHOLE_PIXELS = 2


class _Image(ctypes.Structure):
    """The beginning of an XImage."""
    _fields_ = [('size_and_format', c_int * 4), ('data', c_void_p), ('order_and_depth', c_int * 5), ('bytes_a_row', c_int)]


def rows_of_window(window):
    x11 = ctypes.CDLL('libX11.so.6')
    x11.XOpenDisplay.restype = c_void_p
    x11.XGetImage.restype = POINTER(_Image)
    display = c_void_p(x11.XOpenDisplay(None))
    width = c_uint()
    height = c_uint()
    unused = byref(c_ulong())
    x11.XGetGeometry(display, c_ulong(window), unused, unused, unused, byref(width), byref(height), unused, unused)
    image = x11.XGetImage(display, c_ulong(window), 0, 0, width, height, c_ulong(ALL_PLANES), WHOLE_PIXELS)
    length = image.contents.bytes_a_row
    rows = [ctypes.string_at(image.contents.data + row * length, length) for row in range(height.value)]
    x11.XDestroyImage(image)
    x11.XCloseDisplay(display)
    return rows
