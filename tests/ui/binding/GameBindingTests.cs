/*
 * Tests views and data sources against a running client and server, because they need the game's
 * services, settings or windows. Each test gets its own started pair. Most build a small view with
 * InlineTemplate, and one opens a real screen. Settings are often changed in the live objects of
 * the services before a view is created, and frames are stepped where the game has to react first.
 */
namespace Korvo.Tests.UI;

using Korvo.App;
using Korvo.Core;
using Korvo.Core.DataProvider;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Settings;
using Korvo.Settings.Content;
using Korvo.Tools;
using Korvo.UI;
using Korvo.UI.LocalizationCompoponents;

/// <summary>Views and data sources that need the whole game.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class GameBindingTests : IDisposable
{
    readonly ClientServerPair _pair = new ClientServerPair().StartGame();

    public void Dispose() => _pair.Dispose();

    void SetLanguage(DeviceLanguage language)
    {
        // Changes the language through the game's setting, which holds an index and not the enum
        // value. The frames after it give the game time to apply the language.
        _pair
            .GetService<ClientSettingsController>()
            .ChangeSetting(ClientSettingType.Language, Localization.GetIndexByLanguage(language));
        _pair.Step(30);
    }

    [Fact]
    public void Every_data_source_is_bound_and_found_by_its_name()
    {
        var bound = _pair.GetService<IDataProviderSource[]>();
        // Finds the sources by reflection, so a new class that nobody has bound fails this test by
        // itself. Interfaces count as abstract and drop out. Sources of battles are left out.
        var allSources = typeof(Data)
            .Assembly.GetTypes()
            .Where(t =>
                !t.IsAbstract
                && t.IsAssignableTo(typeof(IDataProviderSource))
                && !t.IsAssignableTo(typeof(IBattleProviderSource))
            );
        Assert.Empty(allSources.Except(bound.Select(source => source.GetType())));

        // The path "NAME.(all)" leads to the source's whole object. Case does not matter.
        var provider = _pair.GetService<IDataProvider>();
        // Same compares references: the path must lead to the very object of the source, not to an
        // equal one.
        foreach (var source in bound)
            Assert.Same(source.Object, provider.GetData(source.SourceName.ToUpperInvariant() + ".(all)"));

        // These names differ from those of their classes.
        string[] names = ["Dynamic", "Cache", "Settings", "Notifications", "Friends", "Clans"];
        Assert.Empty(names.Except(bound.Select(source => source.SourceName)));
    }

    [Fact]
    public void Tapping_an_item_in_the_storage_selects_it_and_opens_its_popup()
    {
        // Opens the inventory by the message instead of by a tap, and gives the screen 60 frames
        // to appear before its shelf is searched.
        _pair.GetService<UIMessenger>().RaiseEvent(new UIMessage("show_inventory_screen_node"));
        _pair.Step(60);
        View.Find("FullInventoryScreenView")
            .Object.FindDescendant("shelf")
            .GetComponentsInChildren<Button>()
            .First()
            .Click();
        _pair.Step(60);

        var picked = _pair.GetService<CacheDataController>().GetData<ItemBase>("SelectedItem");
        // The first button of the shelf must stand for the first item of the selected subcategory,
        // so this also checks that the shelf keeps the order of the storage.
        Assert.Same(
            _pair.GetService<Player>().ArtifactsStorage.SelectedMainCategory.SelectedSubCategory.Items[0],
            picked
        );
        // The popup has to show the item that was tapped, which its localized name proves.
        Assert.Contains(
            View.Find("ItemPopupView").Object.GetComponentsInChildren<Label>(),
            label => label.Text == picked.ItemNameLocalized
        );
        new Driver(_pair).CheckScreen("Town 5 picked item");

        // All data paths in these windows are valid.
        Assert.DoesNotContain(
            _pair.Log,
            line => line.Contains("is invalid") || line.Contains("not found!") || line.Contains("Cache type")
        );
    }

    /// <summary>
    /// The test with the encoded address writes to this object, so it has to be the one that the
    /// link view reads.
    /// </summary>
    HostData Host => _pair.GetService<HostController>().CurrentConnectData.Host;
    string Token => _pair.GetService<MetaServerToken>().Token;

    /// <summary>Returns the addresses that the browser opens. The login token is never logged.</summary>
    List<string> ClickLink(string link)
    {
        // Has to exist before the click to receive the address. The addresses are copied into a
        // new list before it is disposed.
        using var browser = new FakeBrowser();
        // The link becomes part of the XML as it is, so a caller has to write "&" as "&amp;".
        InlineTemplate
            .Instantiate($"<Box is='Button ButtonLinkDataView' link='{link}'/>")
            .GetComponent<Button>()
            .Click();
        Assert.DoesNotContain(_pair.Log, line => line.Contains(Token));
        return [.. browser.OpenedUrls];
    }

    /// <summary>
    /// The XML turns the second link into "a&amp;app=other#b". Then "&amp;" becomes %26 and "#"
    /// becomes %23, so all of it stays inside the redirect value, and the real app parameter still
    /// follows. The slash in "shop/gems" is kept.
    /// </summary>
    [Theory]
    [InlineData("shop/gems", "shop/gems")]
    [InlineData("a&amp;app=other#b", "a%26app=other%23b")] // A link cannot change the app.
    public void A_page_of_the_platform_gets_the_login_token(string link, string page) =>
        Assert.Equal(
            [$"{Host.PlatformHost}/token-auth?token={Token}&redirect={page}&app={Host.AppId}"],
            ClickLink(link)
        );

    [Fact]
    public void The_address_of_the_platform_can_be_percent_encoded()
    {
        // %3A is a colon and %2F a slash. The view has to decode the host before it adds the path,
        // or the browser would get no valid address.
        Host.PlatformHost = "https%3A%2F%2Fplatform.example";
        Assert.StartsWith("https://platform.example/token-auth?", Assert.Single(ClickLink("shop/gems")));
    }

    /// <summary>
    /// The scheme is recognised in capitals too. Such a page gets neither the token nor the app,
    /// which belong only to pages of the platform.
    /// </summary>
    [Fact]
    public void Links_to_other_web_pages_open_unchanged() =>
        Assert.Equal(["HTTPS://example.org/news"], ClickLink("HTTPS://example.org/news"));

    /// <summary>
    /// "httpx" begins like "http", so a check of the first letters alone would open it.
    /// </summary>
    [Fact]
    public void Links_that_are_no_web_pages_do_not_open() => Assert.Empty(ClickLink("httpx://example.org"));

    [Fact]
    public void A_picture_can_differ_by_language()
    {
        // The entry is added before the image is created. It has a picture of its own for Russian
        // only, so other languages get the default, "coin".
        _pair
            .GetService<SpecialReactiveProperty<ClientConfigs>>()
            .Value.LocalizedSpriteConfig.Sprites.Add(
                new()
                {
                    Id = "logo",
                    DefaultSprite = new("coin"),
                    Sprites = [new() { Language = DeviceLanguage.Russian, ContentReference = new("gem") }],
                }
            );
        var logo = InlineTemplate.Instantiate(
            "<Image is='LocalizedImageComponent' spriteId='logo' useSpriteController='yes'/>"
        );
        Assert.Equal("coin", logo.GetComponent<Image>().Sprite.Name);

        // The picture is only replaced when the object is shown again.
        SetLanguage(DeviceLanguage.Russian);
        logo.SetActive(false);
        logo.SetActive(true);
        Assert.Equal("gem", logo.GetComponent<Image>().Sprite.Name);

        // An id without an entry shows the picture for missing ones instead of leaving the image
        // empty.
        Assert.Equal(
            UiTheme.MissingPicture,
            InlineTemplate
                .Instantiate("<Image is='LocalizedImageComponent' spriteId='unknown'/>")
                .GetComponent<Image>()
                .Sprite.Name
        );
    }

    [Fact]
    public void A_faction_without_a_picture_does_not_block_its_window()
    {
        // Only Faction_A has an entry, so Faction_B stands for a faction whose picture nobody has
        // set.
        _pair.GetService<SpecialReactiveProperty<UISettings>>().Value.FactionSettings =
        [
            new() { TargetFaction = FactionType.Faction_A, TechItemBackgroundRoot = new("coin") },
        ];
        (string, bool) Show(object faction)
        {
            // Makes a new view for each call, so that a picture from an earlier call cannot
            // remain. With waitForLoad a window waits for this view, so IsLoaded has to become
            // true even when there is no picture to load.
            var view = InlineTemplate
                .Instantiate("<Image is='FactionImageDataView' kind='TechnologyItemBackgroundRoot' waitForLoad='yes'/>")
                .GetComponent<FactionImageDataView>();
            view.SetData(faction);
            return (view.GetComponent<Image>().Sprite?.Name, view.IsLoaded);
        }

        Assert.Equal(("coin", true), Show(FactionType.Faction_A));
        Assert.Equal((null, true), Show(FactionType.Faction_B));
        Assert.Equal((null, true), Show("coin")); // Only the name of a picture, and no faction.
    }

    [Fact]
    public void Labels_use_the_font_of_the_language_and_later_restore_their_own()
    {
        const string own = "OpenSans_SemiCondensed-SemiBold";
        const string wide = "OpenSans-ExtraBold";
        SetLanguage(DeviceLanguage.Russian);
        // In Russian this table replaces the label's own font by the wide one at half the size, so
        // 40 becomes 20.
        var table = new FontSettings
        {
            FontDatas =
            [
                new()
                {
                    FontName = own,
                    LanguageOverrides =
                    [
                        new()
                        {
                            Language = FontLanguage.Russian,
                            FontReference = new(wide),
                            RelativeScale = 0.5f,
                        },
                    ],
                },
            ],
        };
        var texts = InlineTemplate
            .Instantiate(
                "<Object><Label is='UniversalTextComponent' fontSize='40' text='Ковка'/><Label is='UniversalTextComponent'/>"
                    + "<Label is='UniversalTextComponent' style='title'/></Object>"
            )
            .GetComponentsInChildren<UniversalTextComponent>()
            .ToArray();
        var label = texts[0].RichText;
        var other = texts[1].RichText;
        var title = texts[2].RichText;
        // Measured with the label's own font, before the table is set, as the reference for both
        // checks of the width below.
        float width = label.PreferredSize.X;

        // Loads the fonts from another folder, because the game's content does not contain any.
        var content = ContentSystem.Provider;
        (ContentSystem.Provider = new FolderProvider(Path.Combine(AppContext.BaseDirectory, "fonts"))).Initialize();
        foreach (var text in texts)
            text.SetFontSettings(table);
        // The fonts load during these frames, so the provider may only be put back after them. It
        // is static, and later loads need the game's content again.
        _pair.Step(4);
        ContentSystem.Provider = content;

        Assert.Equal(wide, label.FontName);
        Assert.Equal(20, label.FontSize);
        Assert.Null(title.Font);
        // Both labels use the same font object, so it is not loaded once for each label.
        Assert.Same(label.Font, other.Font);
        // Half the size alone would give half the width. The result is larger because the letters
        // of the other font are wider, which shows that the font itself has changed and not only
        // the scale.
        Assert.InRange(label.PreferredSize.X, width * 0.55, width * 0.8);
        // English has no entry in the table, so name, size and width must return exactly to the
        // label's own, without the scale of 0.5 remaining.
        SetLanguage(DeviceLanguage.English);
        Assert.Equal(own, label.FontName);
        Assert.Equal(40, label.FontSize);
        Assert.Equal(width, label.PreferredSize.X);
    }
}
