/*
 * Follows a text from markup to the screen. Tags are parsed into spans of traits, the remaining
 * text is shaped into glyphs, and these are broken into lines and put into visual order.
 * TextLayout fits the result into a frame, and Label answers where the caret stands and which
 * character or link is at a point. Each glyph's Cluster is the index of its character in the text,
 * and several tests use it to get from glyphs back to readable strings.
 */
namespace Korvo.Tests.Engine;

using Korvo.Engine;
using SkiaSharp;

[Collection(nameof(SingleClientCollection))]
public class TextTests
{
    static readonly TextStyle Style = new() { Size = 20, LineSpacing = 1.5f };

    /// <summary>
    /// Shaping does not get the font size. Advances are therefore in units of it, and one shaped
    /// text serves for different sizes.
    /// </summary>
    static ShapedText Shape(string text, bool tags = true) => new(text, Style.Width, Style.Weight, tags);

    static string[] BreakLines(string text, float width)
    {
        var shaped = Shape(text);
        var lines = new List<ShapedText.Line>();
        // Converts to units of the font size: 70 becomes 3.5.
        shaped.BreakLines(width / Style.Size, lines);
        // A line goes up to the first character of the next one, so it includes the space at which
        // it was broken; Trim removes that. An empty line has no glyph to look up and needs its
        // own case.
        return
        [
            .. lines.Select(l =>
                l.First == l.End ? "" : shaped.Text[shaped.Glyphs[l.First].Cluster..GetEnd(shaped, l)].Trim()
            ),
        ];
    }

    /// <summary>
    /// End is exclusive. Behind the last glyph there is no cluster to read, so the length of the
    /// text takes its place.
    /// </summary>
    static int GetEnd(ShapedText text, ShapedText.Line line) =>
        line.End < text.Glyphs.Count ? text.Glyphs[line.End].Cluster : text.Text.Length;

    /// <summary>
    /// Lines are separated by | in the expected text, and nothing between two of them means an
    /// empty line. A word that is too long starts on a new line and is then broken between letters.
    /// A dash stays with the word before it, quotation marks stay with what they enclose, even
    /// across a space, and the no-break spaces hold a number together.
    /// </summary>
    [Theory]
    [InlineData("one two three", 70, "one two|three")]
    [InlineData("one\ntwo\n\nthree", 500, "one|two||three")]
    [InlineData("a unbreakableword", 60, "a|unbre|akable|word")]
    [InlineData("i WWWW", 66, "i|WWW|W")] // The first break gives less space than the last letter needs.
    [InlineData("half-finished", 70, "half-|finished")]
    [InlineData("大家好！今晚战斗", 62, "大家|好！今|晚战斗")] // a closing mark never starts a line
    [InlineData("안녕하세요 대장장이", 110, "안녕하세요|대장장이")] // Korean lines break at spaces
    [InlineData("שלום עולם טוב", 50, "שלום|עולם|טוב")] // what is read first is at the top
    [InlineData("trailing blanks     ", 130, "trailing blanks")]
    [InlineData("слово — слово", 85, "слово —|слово")]
    [InlineData("— Привет", 90, "— Привет")]
    [InlineData("il dit « oui »", 60, "il dit|« oui »")]
    [InlineData("sagt »ja«, oder", 60, "sagt|»ja«,|oder")]
    [InlineData("5\u00A0000\u202F000 or so", 90, "5\u00A0000\u202F000|or so")]
    public void Lines_break_where_a_reader_expects(string text, float width, string expected) =>
        Assert.Equal(expected.Split('|'), BreakLines(text, width));

    [Fact]
    public void The_width_of_a_line_does_not_include_the_space_before_a_dash_that_does_not_fit()
    {
        // The sum of advances is already in units of the font size, so it goes to BreakLines
        // undivided.
        float width = GetWidth("i WWW");
        var lines = new List<ShapedText.Line>();
        Shape("i WWW —").BreakLines(width, lines);

        // The width would hold "i WWW", but the dash belongs to the word before it, so both move
        // to the second line. The dash does not fit there either and gets a third line, while the
        // space before it counts for no line.
        Assert.Equal([GetWidth("i"), GetWidth("WWW"), GetWidth("—")], lines.Select(line => line.Width));

        static float GetWidth(string text) => Shape(text).Glyphs.Sum(glyph => glyph.Advance);
    }

    /// <summary>
    /// An opening tag that is unknown, incomplete or has an invalid colour stays in the text as it
    /// is. Closing tags of a known kind disappear even if nothing was opened, which is why the case
    /// with #GG0000 loses only its end.
    /// </summary>
    [Theory]
    [InlineData("<color=#FF0000>red</color> <b>fat</b>", "red fat")]
    [InlineData("1 < 2 and 3 > 2", "1 < 2 and 3 > 2")]
    [InlineData("<i>no tag of ours</i>", "<i>no tag of ours</i>")]
    [InlineData("<color=#GG0000>bad</color>", "<color=#GG0000>bad")]
    [InlineData("never <b>closed", "never closed")]
    [InlineData("</b>never opened", "never opened")]
    [InlineData("cut <color=#FF", "cut <color=#FF")]
    public void Only_known_tags_are_removed_from_the_text(string text, string plain)
    {
        Assert.Equal(plain, Shape(text).Text);
        // With tags switched off, the markup is plain text.
        Assert.Equal(text, Shape(text, tags: false).Text);
    }

    [Fact]
    public void Tags_apply_until_they_are_closed()
    {
        // The tags overlap on purpose: </color> comes while the later <b> is still open. It ends
        // the colour alone, so "d" is bold without a colour.
        var markup = Markup.Parse("a<color=#FF0000>b<b>c</color>d</b><link=\"http://x.y/?a=1\">e");
        TextTraits[] expected =
        [
            new(),
            new(SKColors.Red),
            new(SKColors.Red, TextTraits.Bold),
            new(null, TextTraits.Bold),
            new(Link: "http://x.y/?a=1"),
        ];
        // The text is "abcde". Each letter has other traits, so a new span starts at each of them.
        Assert.Equal(expected.Select((traits, start) => (start, traits)), markup.Spans);
        // The link counts although it is never closed, and its quotation marks are not part of the
        // address.
        Assert.Equal(["http://x.y/?a=1"], markup.Links);
    }

    /// <summary>
    /// Glyph 0 is the one that fonts reserve for characters they lack. A character must get its
    /// glyph from another font or a substitute instead.
    /// </summary>
    [Theory]
    [InlineData("AБ한中")]
    [InlineData("ąřğİűßїєґ„“«»–\u202F\u2011")]
    [InlineData("\u0378")] // No font has it, but it is visible.
    public void Every_character_has_a_glyph(string text) =>
        Assert.All(Shape(text).Glyphs, g => Assert.NotEqual(0, g.Id));

    /// <summary>The input is in reading order, and the expected text in visual order, from the left.</summary>
    [Theory]
    // In an English text, only the Hebrew words run from right to left.
    [InlineData("Ada said שלום עולם, twice", "Ada said םלוע םולש, twice")]
    // A text that begins in Hebrew runs from right to left, except for English words and the numbers after them.
    [InlineData("שלום Ada B, 1,250 מטבעות!", "!תועבטמ Ada B, 1,250 םולש")]
    // A number after a Hebrew word does not belong to the English word that follows.
    [InlineData("אבג 12 ab", "ab 12 גבא")]
    [InlineData("left alone (1)", "left alone (1)")]
    // Signs belong to a number, except after Arabic letters.
    [InlineData("אבג 50%, 5-3+1 $7", "$7 5-3+1 ,50% גבא")]
    [InlineData("אבג 50%-70%", "70%-50% גבא")]
    [InlineData("خصم 50%", "%50 مصخ")]
    public void Only_text_with_right_to_left_words_is_reordered(string text, string seen)
    {
        var shaped = Shape(text);
        // ReorderGlyphs changes the list it is given, so it gets a copy, and the shaped text keeps
        // its reading order.
        var line = shaped.Glyphs.ToList();
        BidiAlgorithm.ReorderGlyphs(line, shaped.Runs);
        // Each glyph stands for one character here, so the clusters spell out what is seen from
        // left to right. Digits keep their order even within a Hebrew line: 12 is still seen as
        // 12.
        Assert.Equal(seen, string.Concat(line.Select(glyph => text[glyph.Cluster])));
    }

    [Fact]
    public void Closing_a_tag_does_not_affect_the_tags_inside_it()
    {
        // The last span is the word "text". It begins after </b>, and the weight that was set
        // inside must still apply to it.
        var (_, traits) = Markup.Parse("<b><font-weight=600></b>text").Spans[^1];
        Assert.Equal(600, traits.Weight);
    }

    /// <param name="charactersFromLeft">The characters before which the caret can stand, in the order of its positions.</param>
    [Theory]
    [InlineData("abc", "0123")]
    [InlineData("אבג", "3210")]
    [InlineData("אב ", "3210")]
    [InlineData("ab אב", "01254")]
    [InlineData("אב ab", "43210")]
    public void The_caret_follows_the_direction_of_the_words(string text, string charactersFromLeft)
    {
        using var game = new Game();
        var label = new SceneObject("label", isUi: true).AddComponent<Label>();
        label.Text = text;
        label.Wrap = false;

        // A text of n characters has n + 1 places for the caret, including the one behind the
        // last.
        var positions = Enumerable.Range(0, text.Length + 1).Select(at => (At: at, label.GetCaretPosition(at).X));
        // Offsets that the expected string does not mention are left out, such as 3 in "ab אב",
        // where the direction changes. There, 5 comes before 4, because the end of the Hebrew word
        // is on its left.
        Assert.Equal(
            charactersFromLeft,
            string.Concat(
                positions.OrderBy(p => p.X).Select(p => p.At).Where(at => charactersFromLeft.Contains($"{at}"))
            )
        );
    }

    [Fact]
    public void The_caret_stands_behind_an_emoji_even_if_no_font_has_it()
    {
        using var game = new Game();
        var label = new SceneObject("label", isUi: true).AddComponent<Label>();
        label.Text = "👍🏽";
        label.Wrap = false;

        // The emoji with its skin tone takes four UTF-16 units, so 4 is the end of the text.
        Assert.Equal(TextLayout.Measure(Shape("👍🏽"), TextStyle.Default).Width, label.GetCaretPosition(4).X, 0.01f);
    }

    [Theory]
    [InlineData("one\n\ntwo")]
    [InlineData("אבג דהו")]
    public void A_click_moves_the_caret_to_where_it_was_clicked(string text)
    {
        using var game = new Game();
        var label = new SceneObject("label", isUi: true).AddComponent<Label>();
        label.Text = text;
        label.Wrap = false;

        // Includes the end of the text. In "one\n\ntwo", offset 4 is on the empty line, which has
        // no glyph to hit.
        for (int character = 0; character <= text.Length; character++)
        {
            var (x, line) = label.GetCaretPosition(character);
            Assert.Equal(character, label.GetCharacterIndex(x, line));
        }
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)] // In a text field, the caret needs the room on the left.
    public void A_space_at_the_end_of_a_Hebrew_text_only_moves_it_in_a_text_field(bool isField, bool isAtLeftEdge)
    {
        var text = Shape("<link=https://a.b>שלום</link> ");
        using var layout = new TextLayout(text, Style, new TextFrame(200, 30, KeepSpaces: isField));
        // The point is one unit from the left edge, at half the height of the line. A space after
        // a Hebrew word lies to its left: if it is kept, it takes up this place and no link is
        // found there. Otherwise the word itself reaches the edge.
        Assert.Equal(isAtLeftEdge, layout.FindLink(1, 15) != null);
    }

    [Fact]
    public void Text_that_does_not_fit_is_shrunk_and_then_truncated()
    {
        var text = Shape("Some words that need room");
        var (width, _) = TextLayout.Measure(text, Style);

        // Four fifths of the width need a size of 16 instead of 20, which is still above the
        // limit.
        using var small = new TextLayout(text, Style, new TextFrame(width * 0.8f, 30, Wrap: false));
        Assert.Equal(Style.Size * 0.8f, small.Size, 0.1f);
        Assert.False(small.IsTruncated);

        // A text is not shrunk to less than 70 %.
        using var cut = new TextLayout(text, Style, new TextFrame(width * 0.5f, 30, Wrap: false));
        // Half the width would need a size of 10, but shrinking ends at 14. The text is then still
        // too wide and has to be cut.
        Assert.Equal(Style.Size * 0.7f, cut.Size, 0.01f);
        Assert.True(cut.IsTruncated);
        // The lower limit ensures that the cut leaves a good part of the text.
        Assert.InRange(cut.Bounds.Width, width * 0.3f, width * 0.5f);
    }

    [Fact]
    public void A_word_that_is_too_long_for_a_line_is_shrunk_instead_of_broken()
    {
        var word = Shape("Unbreakable");
        var (width, _) = TextLayout.Measure(word, Style);

        // The frame is high enough for three lines, so the word stays on one because it is shrunk,
        // not for lack of height.
        using var layout = new TextLayout(word, Style, new TextFrame(width * 0.8f, 100));

        Assert.Equal(1, layout.LineCount);
        Assert.Equal(Style.Size * 0.8f, layout.Size, 0.1f);
    }

    [Fact]
    public void Text_that_must_not_shrink_is_truncated_after_the_last_line_that_fits()
    {
        var text = Shape("Some words that need room");
        var (width, _) = TextLayout.Measure(text, Style);

        // Each line is 30 units high.
        using var layout = new TextLayout(text, Style, new TextFrame(width * 0.3f, 45, Shrink: false));

        Assert.Equal(1, layout.LineCount);
        Assert.True(layout.IsTruncated);
    }

    [Fact]
    public void A_link_is_found_where_it_is_drawn()
    {
        using var game = new Game();
        var o = new SceneObject("label", isUi: true);
        o.Rect.SizeDelta = new(400, 40);
        var label = o.AddComponent<Label>();
        // With this alignment the text starts at the left edge and is centred on the height of 0
        // that ToScreenPoint uses.
        label.Align = Align.MiddleLeft;
        label.Text = "see <link=https://a.b>here</link> or there";

        // The link reaches from the end of "see " to the end of "see here". The points checked are
        // in its middle, before it and 10 units behind it.
        float before = MeasureWidth("see ");
        float all = MeasureWidth("see here");
        Assert.Equal("https://a.b", label.FindLink(ToScreenPoint((before + all) / 2)));
        Assert.Null(label.FindLink(ToScreenPoint(before / 2)));
        Assert.Null(label.FindLink(ToScreenPoint(all + 10)));

        float MeasureWidth(string text) => TextLayout.Measure(Shape(text), TextStyle.Default).Width;
        // The origin is in the middle of the label: 0 from the left is -200 at a width of 400.
        System.Numerics.Vector2 ToScreenPoint(float fromLeft) =>
            UiSpace.ToScreen(o.Transform.ToWorld(new(fromLeft - o.Rect.Width / 2, 0, 0)));
    }
}
