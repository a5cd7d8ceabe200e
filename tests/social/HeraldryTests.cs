namespace Korvo.Tests.Social;

using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Settings.Content;
using Korvo.Social;

/// <summary>The emblems of clans, as players choose them and as others send them.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class HeraldryTests : SignedInFixture
{
    const string Default = "0 0 | 1 5";

    ClanLogoStorage Emblem => _pair.GetService<ClanLogoStorage>();

    /// <summary>The positions of the crest and the logo, and of their colours.</summary>
    string Choice =>
        $"{string.Join(' ', Emblem.HeraldicData.Patterns)} | {string.Join(' ', Emblem.HeraldicData.Colors)}";

    static ClanHeraldicDto CreateHeraldic(List<int> patterns, List<int> colors) =>
        new() { Patterns = patterns, Colors = colors };

    static ClanHeraldicConfig CreateConfig(int logos, params string[] colors) =>
        new()
        {
            Patterns = [new() { Crest = new("crest"), CrestFrame = new("frame") }],
            Logos = [.. Enumerable.Range(0, logos).Select(i => new ContentReference($"logo{i}"))],
            Colors = [.. colors.Select(color => new HeraldicColorConfig { Color = Color.Parse(color) })],
        };

    [Fact]
    public void An_emblem_is_described_by_its_positions_in_the_tables()
    {
        Assert.Equal(Default, Choice);
        Emblem.GetHeraldicInfo(CreateHeraldic([2, 7], [3, 4])); // The emblem that the clan already has.
        Assert.Equal("2 7 | 3 4", Choice);

        Emblem.SelectRandomHeraldic();
        Assert.StartsWith("2 ", Choice); // The logo and the colours are random, but the crest stays.

        Emblem.RestoreCrestToDefault();
        Assert.Equal("2 7 | 3 4", Choice);
        Emblem.ResetCrestInfo();
        Assert.Equal(Default, Choice);
    }

    [Fact]
    public void A_chosen_emblem_survives_new_tables_unless_they_lack_its_logo()
    {
        string[] colors = ["FF0000", "00FF00", "0000FF", "FF0000", "00FFFF", "FFFFFF"];
        Emblem.InitConfig(CreateConfig(4, colors));
        var logo = Emblem.AvailableLogos[3];
        var color = Emblem.AvailableCrestColors[3];
        Emblem.SelectLogo(logo);
        Emblem.SelectCrestColor(color);
        Assert.Equal("0 3 | 0 5", Choice); // The first of two equal colours counts.

        Emblem.InitConfig(CreateConfig(4, colors));
        Assert.Equal("0 3 | 0 5", Choice);

        // A window that still shows the old tables selects a logo from them. It counts as the first.
        Emblem.SelectLogo(logo);
        Assert.Equal("0 0 | 0 5", Choice);

        Emblem.SelectLogo(Emblem.AvailableLogos[3]);
        Emblem.InitConfig(CreateConfig(2, colors));
        Assert.Equal("0 0 | 0 5", Choice);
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
        Assert.Equal("0 0 | 0 0", Choice);
    }
}
