using Avalonia;
using Avalonia.Controls;

namespace Kit;

/// <summary>Makes a centred sentence as narrow as it can be without another line, so that no word stands alone on the last.</summary>
public class EvenLines : Decorator
{
    const int Halvings = 4;

    double _width;

    protected override Size MeasureOverride(Size availableSize)
    {
        _width = availableSize.Width;
        double height = HeightAt(_width);
        double tooNarrow = _width / 2;
        for (int i = 0; i < Halvings && double.IsFinite(_width); i++)
        {
            double middle = Math.Ceiling((tooNarrow + _width) / 2);
            if (HeightAt(middle) > height)
                tooNarrow = middle;
            else
                _width = middle;
        }

        return base.MeasureOverride(availableSize.WithWidth(_width));

        double HeightAt(double width) => base.MeasureOverride(availableSize.WithWidth(width)).Height;
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        double width = Math.Min(_width, finalSize.Width);
        Child?.Arrange(new Rect((finalSize.Width - width) / 2, 0, width, finalSize.Height));
        return finalSize;
    }
}
