/*
 * Pins the text form of model parts by reading strings into PartData and comparing what
 * GetSourceString writes with literal expected text. Reading problems are observed through a
 * recorded log: readable parts must leave it empty, and an unreadable part must leave one record.
 * The override test sends the same data through two routes, overriding while reading and
 * overriding afterwards, and expects equal text from both. xUnit creates a new instance for each
 * test case, so the recording begins before the test body runs.
 */
namespace Korvo.Tests.Models;

using Korvo.Engine;
using Korvo.Game.Controllers;
using Korvo.Game.Player;
using Korvo.Settings.Models;

[Collection(nameof(SingleClientCollection))]
public sealed class ModelStringTests
{
    /// <summary>
    /// This constant stands in both the input and the expected output, so its trailing comma must
    /// survive the round trip and yields ",;" when another field follows.
    /// </summary>
    const string Glow = "rarity:4,0.5,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,fx_rarity,";

    readonly List<string> _log = LogRecorder.StartRecording().Records;

    /// <summary>
    /// Missing fields get defaults: mtl takes the model name and s becomes 1. Of m:x and m:y the
    /// last wins, a bare w becomes w:1, and the unknown odd:3 is dropped. Flags count as set for 1
    /// but not for l:true. Separate cm lists are merged, leaving out names without a weight. Short
    /// colours double their digits, so #0F08 becomes #00FF0088, and the unreadable second colour
    /// 0.5 becomes #00000000. Numbers keep seven significant digits.
    /// </summary>
    [Theory]
    [InlineData("a", "a;mtl:a;s:1")]
    [InlineData("a;s:0.5;w;hm:1;l:1;pt:Head;v:Visor;m:x;m:y;odd:3", "a;m:y;l:1;hm:1;v:Visor;pt:Head;mtl:a;w:1;s:0.5")]
    [InlineData("a;l:true;hm:0;mtl:b", "a;mtl:b;s:1")]
    [InlineData("a;cm:x,10,y,20,;cm:z,1,odd;cm:alone", "a;cm:x,10,y,20,z,1,;mtl:a;s:1")]
    [InlineData("a;c:#f00,#0F08;c:#102030,0.5", "a;mtl:a;c:#FF0000FF,#00FF0088;c:#102030FF,#00000000;s:1")]
    [InlineData("a;sc:0.33333334,1e-5,10000000;s:-.1", "a;mtl:a;sc:0.3333333,1E-05,1E+07;s:-0.1")]
    [InlineData(
        "a;pattern:p,1,1,2,0,0.5&q,true,1,1,0,0;sc:0,1,1;" + Glow,
        "a;mtl:a;" + Glow + ";sc:0,1,1;pattern:p,1,1,2,0,0.5&q,0,1,1,0,0;s:1"
    )]
    public void A_model_part_is_always_written_in_the_same_form(string text, string written)
    {
        Assert.Equal(written, PartData.GetPartData(text, null).GetSourceString());
        // Reading the written form again must change nothing, so the expected text is a fixed
        // point and not just one step towards it.
        Assert.Equal(written, PartData.GetPartData(written, null).GetSourceString());
        Assert.Empty(_log);
    }

    [Theory]
    [InlineData("a;l")]
    [InlineData("a;s:one")]
    [InlineData("a;c:#fff")]
    [InlineData("a;sc:1,1")]
    [InlineData("a;rarity:4,1,1")]
    [InlineData("a;rarity:99999999999,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,1,x")]
    [InlineData("a;pattern:p,1,1")]
    [InlineData("a;pattern:")]
    public void Unreadable_parts_are_logged_and_skipped(string part)
    {
        // The leading hmn is not a part, and the empty pieces from @@ and the final @ vanish
        // without a log record.
        Assert.Equal(["first", "last"], PartData.ConvertModelToParts($"hmn@first@@{part}@last@"));
        Assert.Contains($"PartData. Can't parse model format {part}\n", Assert.Single(_log));
    }

    [Fact]
    public void A_dye_overrides_a_transmog_which_overrides_the_model_text()
    {
        static ColorData CreateColors(string color) => new() { Color1 = Color.Parse(color), Color2 = Color.White };
        var overrides = new ModelOverrideData(null, null, null)
        {
            PartOverrides =
            [
                new()
                {
                    // The transmog turns a into b first, so the dye for a (999999) no longer
                    // matches. The dye for b has the zero-based index 1 and replaces 222222 by
                    // 333333, while layer 0 keeps 111111. The text's own morph and s:1 do not
                    // survive either, but its pt:Armor does.
                    OriginalModelName = "a",
                    TargetModelName = "b",
                    TargetColorData = [CreateColors("111111"), CreateColors("222222")],
                    BaseMorphLevel = "theirs",
                },
            ],
            ColorOverrides =
            [
                new() { ModelName = "a", LayerColor = CreateColors("999999") },
                new()
                {
                    ModelName = "b",
                    LayerIndex = 1,
                    LayerColor = CreateColors("333333"),
                },
            ],
        };
        const string text = "a;m:own;pt:Armor;c:#000,#000;c:#000,#000;s:1";
        const string shown = "b;m:theirs;pt:Armor;mtl:b;c:#111111FF,#FFFFFFFF;c:#333333FF,#FFFFFFFF;s:0";

        Assert.Equal(shown, PartData.GetPartData(text, overrides).GetSourceString());
        Assert.Equal(
            shown,
            PartData.GetPartDataWithOverrides(PartData.GetPartData(text, null), overrides).GetSourceString()
        );
        Assert.Null(PartData.GetPartData(text + ";c:#000,#000", overrides)); // the transmog has no third layer
    }

    /// <summary>
    /// The getter returns more than was set: the model name X, the rarity as its number 5, and the
    /// additional key.
    /// </summary>
    [Fact]
    public void A_portrait_is_named_by_model_rarity_and_key() =>
        Assert.Equal(
            "X5dark",
            new AvatarSourceData
            {
                ModelName = "X",
                Rarity = Rarity.Legendary,
                AdditionalKey = "dark",
            }.ModelName
        );
}
