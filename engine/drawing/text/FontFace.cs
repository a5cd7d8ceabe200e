namespace Korvo.Engine;

using HarfBuzzSharp;
using SkiaSharp;
using SkiaSharp.HarfBuzz;

/// <summary>A font file. HarfBuzz selects and positions its glyphs, and Skia draws them.</summary>
internal sealed class FontFace
{
    /// <summary>
    /// Shown for a character that no font contains. The game's own font has no such box and would leave a gap.
    /// </summary>
    public const char MissingGlyphBox = '□';

    readonly SKFont _font;
    readonly Font _shaper;
    readonly Buffer _buffer = new();
    readonly float _emsPerUnit;
    readonly (ushort Id, float Advance) _missing;

    public SKTypeface Typeface { get; }

    /// <summary>
    /// If true, the glyphs are thickened, because a fallback font has no file for a weight that is bold enough.
    /// </summary>
    public bool Embolden { get; init; }
    public ushort EllipsisGlyph { get; }
    public float EllipsisWidth { get; }

    public FontFace(SKTypeface typeface)
    {
        Typeface = typeface;
        _font = new SKFont(typeface);

        // The shaper keeps its own references to the face and its data.
        using var stream = typeface.OpenStream(out int index);
        using var blob = stream.ToHarfBuzzBlob();
        using var face = new Face(blob, index) { UnitsPerEm = typeface.UnitsPerEm };
        _shaper = new Font(face);
        _shaper.SetScale(typeface.UnitsPerEm, typeface.UnitsPerEm);
        _shaper.SetFunctionsOpenType();
        _emsPerUnit = 1f / typeface.UnitsPerEm;

        EllipsisGlyph = _font.GetGlyph(HasGlyph('…') ? '…' : '.');
        EllipsisWidth = GetWidth(EllipsisGlyph);
        ushort missing = _font.GetGlyph(HasGlyph(MissingGlyphBox) ? MissingGlyphBox : '?');
        _missing = (missing, GetWidth(missing));

        float GetWidth(ushort glyph) => _shaper.GetHorizontalGlyphAdvance(glyph) * _emsPerUnit;
    }

    public bool HasGlyph(int rune) => _font.GetGlyph(rune) != 0;

    public SKFont CreateFont(float size) =>
        new(Typeface, size)
        {
            Subpixel = true,
            Edging = SKFontEdging.Antialias,
            Hinting = SKFontHinting.None,
            Embolden = Embolden,
        };

    /// <summary>
    /// Adds the glyphs for a part of the text, in reading order. All lengths are in ems, so that they are valid for
    /// every font size.
    /// </summary>
    /// <param name="run">The index of this part in <see cref="ShapedText.Runs"/>.</param>
    public void ShapeText(string text, int start, int end, int run, bool isRightToLeft, List<Glyph> glyphs)
    {
        _buffer.ClearContents();
        _buffer.AddUtf16(text.AsSpan(), start, end - start); // Some scripts need the neighbouring characters.
        _buffer.Direction = isRightToLeft ? Direction.RightToLeft : Direction.LeftToRight;
        _buffer.GuessSegmentProperties();
        _shaper.Shape(_buffer);

        var infos = _buffer.GetGlyphInfoSpan();
        var positions = _buffer.GetGlyphPositionSpan();
        for (int i = 0; i < infos.Length; i++)
        {
            ushort id = (ushort)infos[i].Codepoint;
            int character = (int)infos[i].Cluster;
            bool isMissing = id == 0 && text[character] > ' '; // Control characters have no glyph either.
            if (isMissing)
            {
                glyphs.Add(new(_missing.Id, character, run, _missing.Advance, X: 0, Y: 0));
                continue;
            }

            float advance = positions[i].XAdvance * _emsPerUnit;
            float x = positions[i].XOffset * _emsPerUnit;
            float y = -positions[i].YOffset * _emsPerUnit;
            glyphs.Add(new(id, character, run, advance, x, y));
        }
        if (isRightToLeft)
            glyphs.Reverse(glyphs.Count - infos.Length, infos.Length);
    }
}

/// <param name="Cluster">The index of the first character that this glyph stands for.</param>
/// <param name="Run">The index of the run that the glyph belongs to (see <see cref="ShapedText.Run"/>).</param>
internal readonly record struct Glyph(ushort Id, int Cluster, int Run, float Advance, float X, float Y);
