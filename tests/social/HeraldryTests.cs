/*
 * Checks how the emblem editor keeps a clan's crest, logo and their two colours, and how the game
 * treats emblems with invalid data. Tests put tables or a clan's emblem into ClanLogoStorage,
 * select parts and compare Choice, which names the selection by positions. In both lists of an
 * emblem the crest comes first and the logo second. LoadTables replaces all tables, so parts taken
 * from the Available lists belong only to the tables loaded at that moment.
 */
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

    /// <summary>
    /// Passes the lists on unchanged, including null and wrong lengths, which the tests of invalid
    /// emblems need.
    /// </summary>
    static ClanHeraldicDto CreateHeraldic(List<int> patterns, List<int> colors) =>
        new() { Patterns = patterns, Colors = colors };

    /// <summary>
    /// There must be six, because the default emblem uses colour 5 for its logo.
    /// </summary>
    static readonly string[] SixColours = ["FF0000", "00FF00", "0000FF", "FFFF00", "00FFFF", "FFFFFF"];

    /// <summary>Loads new tables, which have only one crest.</summary>
    void LoadTables(int logos, string[] colours = null) =>
        Emblem.InitConfig(
            new()
            {
                Patterns = [new() { Crest = new("crest"), CrestFrame = new("frame") }],
                Logos = [.. Enumerable.Range(0, logos).Select(i => new ContentReference($"logo{i}"))],
                Colors =
                [
                    .. (colours ?? SixColours).Select(colour => new HeraldicColorConfig
                    {
                        Color = Color.Parse(colour),
                    }),
                ],
            }
        );

    /// <summary>Opens the emblem of a clan for a change.</summary>
    void BeginWithEmblemOfClan(List<int> patterns, List<int> colors) =>
        Emblem.GetHeraldicInfo(CreateHeraldic(patterns, colors));

    [Fact]
    public void A_random_emblem_keeps_the_crest_and_can_be_undone()
    {
        const string EmblemOfClan = "crest 2 in colour 3, logo 7 in colour 4";
        BeginWithEmblemOfClan(patterns: [2, 7], colors: [3, 4]);
        Assert.Equal(EmblemOfClan, Choice);

        var randomEmblems = new HashSet<string>();
        // One random emblem could happen to equal the last one. Twenty tries make it very unlikely
        // that the set ends up with a single entry.
        for (int i = 0; i < 20; i++)
        {
            Emblem.SelectRandomHeraldic();
            randomEmblems.Add(Choice);
        }
        Assert.True(randomEmblems.Count > 1, "The emblem has not changed.");
        // The space after the number matters, because "crest 2" would also match crest 20.
        Assert.All(randomEmblems, emblem => Assert.StartsWith("crest 2 ", emblem));

        // Goes back to the emblem with which the change began, not to the default one.
        Emblem.RestoreCrestToDefault();
        Assert.Equal(EmblemOfClan, Choice);
    }

    [Fact]
    public void A_new_clan_starts_with_the_default_emblem()
    {
        Assert.Equal(Default, Choice);
        // Selects something other than the default first, so that the reset has something to undo.
        BeginWithEmblemOfClan(patterns: [2, 7], colors: [3, 4]);

        Emblem.ResetCrestInfo(); // The player begins to create a clan.
        Assert.Equal(Default, Choice);
    }

    [Fact]
    public void A_selected_emblem_survives_new_tables_unless_they_lack_its_logo()
    {
        LoadTables(logos: 4);
        Emblem.SelectLogo(Emblem.AvailableLogos[3]);
        Emblem.SelectCrestColor(Emblem.AvailableCrestColors[4]);
        Emblem.SelectLogoColor(Emblem.AvailableLogoColors[2]);
        Assert.Equal("crest 0 in colour 4, logo 3 in colour 2", Choice);

        // These tables have the same size but consist of new objects, so the selection has to
        // survive by its positions.
        LoadTables(logos: 4);
        Assert.Equal("crest 0 in colour 4, logo 3 in colour 2", Choice);

        // With three logos the last position is 2. Logo 3 is lost and becomes 0, while both
        // colours still exist and stay.
        LoadTables(logos: 3);
        Assert.Equal("crest 0 in colour 4, logo 0 in colour 2", Choice);
    }

    /// <summary>The game finds the position of the selected colour by comparing colours.</summary>
    [Fact]
    public void Of_two_equal_colours_the_first_one_counts()
    {
        const string Red = "FF0000";
        string[] colours = [Red, "00FF00", "0000FF", Red, "00FFFF", "FFFFFF"];
        LoadTables(logos: 1, colours);
        Emblem.SelectCrestColor(Emblem.AvailableCrestColors[2]);
        Assert.Equal("crest 0 in colour 2, logo 0 in colour 5", Choice);

        // Position 3 is red, but so is position 0. The search by colour stops at the first match
        // and reports 0.
        Emblem.SelectCrestColor(Emblem.AvailableCrestColors[3]);
        Assert.Equal("crest 0 in colour 0, logo 0 in colour 5", Choice);

        LoadTables(logos: 1, colours);
        Assert.Equal("crest 0 in colour 0, logo 0 in colour 5", Choice);
    }

    /// <summary>A window may still show the old tables.</summary>
    [Fact]
    public void A_logo_from_old_tables_is_replaced_by_the_first_one()
    {
        LoadTables(logos: 4);
        // The tables loaded next contain a logo with the same name at the same position, but as a
        // different object.
        var oldLogo = Emblem.AvailableLogos[3];
        LoadTables(logos: 4);
        Emblem.SelectLogo(Emblem.AvailableLogos[3]);
        Assert.Equal("crest 0 in colour 1, logo 3 in colour 5", Choice);

        // The old object is not found in the current tables, so the selection falls back to
        // position 0 and does not keep 3.
        Emblem.SelectLogo(oldLogo);
        Assert.Equal("crest 0 in colour 1, logo 0 in colour 5", Choice);
    }

    /// <summary>
    /// The cases are positions outside the tables on both sides, lists that are too short, and
    /// missing lists.
    /// </summary>
    public static TheoryData<List<int>, List<int>> InvalidEmblems =>
        new()
        {
            { [99, -1], [99, -1] },
            { [], [0] },
            { null, null },
        };

    [Theory, MemberData(nameof(InvalidEmblems))]
    public void A_clan_with_an_invalid_emblem_is_shown_with_the_first_one(List<int> patterns, List<int> colors)
    {
        var factory = _pair.GetService<ClanHeraldicEntity.Factory>();
        // Compares the contents of both entities, since each call to the factory may return a
        // different object.
        Assert.Equivalent(
            factory.Create(CreateHeraldic(patterns: [0, 0], colors: [0, 0])),
            factory.Create(CreateHeraldic(patterns, colors))
        );
    }

    [Theory, MemberData(nameof(InvalidEmblems))]
    public void A_change_of_an_invalid_emblem_begins_with_the_first_one(List<int> patterns, List<int> colors)
    {
        BeginWithEmblemOfClan(patterns, colors);
        // The replacement has position 0 everywhere. It is not the default emblem, whose colours
        // are 1 and 5.
        Assert.Equal("crest 0 in colour 0, logo 0 in colour 0", Choice);
    }
}
