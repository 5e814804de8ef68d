/*
 * Lists the pictures of each die: the plain one, the coloured skins and the finishes. DiceOf
 * writes the same set of rows for each look, taking names from a DieArt and solids from a
 * DieMaker, so a new look needs only a name and a maker.
 */
using Kit;

namespace Forge;

// Each die has six faces, ten pictures of its roll, and one at rest.
static partial class Pieces
{
    static readonly (string Name, uint Body, uint Pip)[] DiceSkins =
    [
        ("ramadan", 0x4B2AA8, 0xFFD86A),
        ("eid", 0x1FB89A, 0xFFF6E8),
        ("ruby", 0xF0285A, 0xFFF6E8),
        ("gold", 0xFFBA14, 0x7A2A00),
    ];

    static readonly Camera FlatDieCamera = new(Elevation: 76, Span: 1.25f);
    static readonly Camera RollingDieCamera = new(Elevation: 60, Span: 1.75f);
    static readonly Camera DieCamera = new(Elevation: 36, Span: 1.66f);

    /// <summary>
    /// A delegate of its own rather than a Func, because DiceOf passes turn and isFlat by name.
    /// </summary>
    delegate Die DieMaker(int top, Vector3 turn, bool isFlat);

    /// <summary>
    /// The spreads run every sequence to its end, so all dice are made as soon as this is called.
    /// </summary>
    static IEnumerable<Piece> Dice() =>
    [
        .. DiceOf(default, (top, turn, isFlat) => new(top, turn) { IsFlat = isFlat }, side: 256, sideAtRest: 320),
        .. DiceSkins.SelectMany(skin => DiceOf(new(skin.Name), Coloured(skin.Body, skin.Pip), side: 160, sideAtRest: 256)),
        .. Finishes.All.SelectMany(finish => DiceOf(new(finish.Name), Finished(finish), side: 160, sideAtRest: 400)),
    ];

    static DieMaker Coloured(uint body, uint pip) =>
        (top, turn, isFlat) => new(top, turn) { IsFlat = isFlat, Body = Colour.Of(body), Pip = Colour.Of(pip) };

    static DieMaker Finished(Finish finish) => (top, turn, isFlat) => new(top, turn) { IsFlat = isFlat, Finish = finish };

    static IEnumerable<Piece> DiceOf(DieArt art, DieMaker make, int side, int sideAtRest)
    {
        for (int face = 1; face <= 6; face++)
            yield return new(art.Face(face), make(face, turn: default, isFlat: true), FlatDieCamera, side, side);

        for (int i = 0; i < DieArt.RollingPictures; i++)
        {
            // The steps are about 2 pi / 5 and pi / 5: after ten pictures the first angle has made
            // two full turns and the others one, so the roll closes into a loop. Another number of
            // pictures needs other steps.
            var die = make(6, new(i * 1.257f, i * .628f + .3f, i * .628f), isFlat: false);
            yield return new(art.Rolling(i), die, RollingDieCamera, side, side, Samples: 2);
        }

        yield return new(art.AtRest, make(6, new(0, .6f, 0), isFlat: false), DieCamera, sideAtRest, sideAtRest);
    }
}
