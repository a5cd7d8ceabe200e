namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.Social;

/// <summary>The emblems of clans, as players choose them and as others send them.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeraldryTests : SignedInFixture
{
    const string Default = "crest 0 in colour 1, logo 0 in colour 5";

    ClanLogoStorage Emblem => _pair.GetService<ClanLogoStorage>();

    /// <summary>The selected parts, by their positions in the tables.</summary>
    string Choice =>
        Emblem.HeraldicData is { Patterns: [var crest, var logo], Colors: [var crestColor, var logoColor] }
            ? $"crest {crest} in colour {crestColor}, logo {logo} in colour {logoColor}"
            : "incomplete";

    static ClanHeraldicDto CreateHeraldic(List<int> patterns, List<int> colors) =>
        new() { Patterns = patterns, Colors = colors };

    /// <summary>Loads new tables with one crest and six colours. Colours 0 and 3 are equal.</summary>
    void LoadTables(int logos)
    {
        string[] colors = ["FF0000", "00FF00", "0000FF", "FF0000", "00FFFF", "FFFFFF"];
        Emblem.InitConfig(
            new()
            {
                Patterns = [new() { Crest = new("crest"), CrestFrame = new("frame") }],
                Logos = [.. Enumerable.Range(0, logos).Select(i => new ContentReference($"logo{i}"))],
                Colors = [.. colors.Select(color => new HeraldicColorConfig { Color = Color.Parse(color) })],
            }
        );
    }

    [Fact]
    public void A_selected_emblem_can_be_reset_to_that_of_the_clan_or_to_the_default()
    {
        const string OfClan = "crest 2 in colour 3, logo 7 in colour 4";
        Assert.Equal(Default, Choice);
        Emblem.GetHeraldicInfo(CreateHeraldic(patterns: [2, 7], colors: [3, 4])); // Starts with the clan's emblem.
        Assert.Equal(OfClan, Choice);

        Emblem.SelectRandomHeraldic();
        Assert.StartsWith("crest 2 ", Choice); // The logo and the colours are random, but the crest stays.

        Emblem.RestoreCrestToDefault();
        Assert.Equal(OfClan, Choice);
        Emblem.ResetCrestInfo(); // The player is creating a new clan.
        Assert.Equal(Default, Choice);
    }

    [Fact]
    public void A_selected_emblem_survives_new_tables_unless_they_lack_its_logo()
    {
        LoadTables(logos: 4);
        Emblem.SelectLogo(Emblem.AvailableLogos[3]);
        Emblem.SelectCrestColor(Emblem.AvailableCrestColors[3]);
        const string Selected = "crest 0 in colour 0, logo 3 in colour 5"; // Of two equal colours, the first counts.
        Assert.Equal(Selected, Choice);

        LoadTables(logos: 4);
        Assert.Equal(Selected, Choice);

        LoadTables(logos: 2);
        Assert.Equal("crest 0 in colour 0, logo 0 in colour 5", Choice);
    }

    /// <summary>A window may still show the old tables.</summary>
    [Fact]
    public void A_logo_from_old_tables_is_replaced_by_the_first_one()
    {
        LoadTables(logos: 4);
        var oldLogo = Emblem.AvailableLogos[3];
        LoadTables(logos: 4);
        Emblem.SelectLogo(Emblem.AvailableLogos[3]);
        Assert.Contains("logo 3", Choice);

        Emblem.SelectLogo(oldLogo);
        Assert.Contains("logo 0", Choice);
    }

    public static TheoryData<List<int>, List<int>> InvalidEmblems =>
        new()
        {
            { [99, -1], [99, -1] },
            { [], [0] },
            { null, null },
        };

    [Theory, MemberData(nameof(InvalidEmblems))]
    public void An_unknown_emblem_falls_back_to_the_first_one(List<int> patterns, List<int> colors)
    {
        var factory = _pair.GetService<ClanHeraldicEntity.Factory>();
        Assert.Equivalent(
            factory.Create(CreateHeraldic([0, 0], [0, 0])),
            factory.Create(CreateHeraldic(patterns, colors))
        );
        Emblem.GetHeraldicInfo(CreateHeraldic(patterns, colors));
        Assert.Equal("crest 0 in colour 0, logo 0 in colour 0", Choice);
    }
}
