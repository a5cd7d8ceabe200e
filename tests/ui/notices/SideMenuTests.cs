/*
 * Checks the controls around the town: how the side menu, the corner button and the materials
 * panel open and close, and which links reach the browser. These tests run in a full PlaySession,
 * and several watch UIMessenger through RecordMessages to count what the game reports. The last
 * tests need no player: CreateStage or FindShownObjects builds an InterfaceFixture from one page
 * of XML and checks single components there. In both of them the configuration or the language is
 * set before the page is created.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Social;
using Korvo.Settings;
using Korvo.UI;

/// <summary>
/// The elements around the town and its screens: the side menu, the button in the corner, and the list of materials.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class SideMenuTests
{
    const string MenuButton = "MenuButton";
    const string Cross = "CloseButtonObject";

    static bool IsMenuOpen => View.Find("SideMenuView").GetComponent<SideMenuView>().IsMenuOpen;

    /// <summary>The name of the picture on the button in the corner.</summary>
    static string CornerIcon =>
        View.Find("CrossView")
            .Object.GetComponentsInChildren<Image>(includeInactive: false)
            .Single(image => image.Sprite != null && Screen.GetVisibleRect(image.Object).Width > 1)
            .Sprite.Name;

    /// <summary>
    /// The returned list is empty at first and grows while the game runs, in the order in which the
    /// messages are raised. Call this before the action under test, because earlier messages are
    /// not recorded.
    /// </summary>
    static List<string> RecordMessages(Driver game, params string[] messages)
    {
        var received = new List<string>();
        foreach (string name in messages)
            game.GetService<UIMessenger>().Subscribe(name, message => received.Add(message.MessageName));
        return received;
    }

    [Fact]
    public void Every_way_of_closing_the_side_menu_returns_to_the_town() =>
        PlaySession.New.Run(game =>
        {
            string version = File.ReadAllText(Path.Combine(SourceContent.Folder, "builtin/version.txt")).Trim();
            game.Tap(MenuButton)
                .CheckScreen("Menu 1 open")
                .ExpectVisible($"v.{version}(1) - {game.GetService<Player>().ID}");
            // Going back from the portrait's screen must lead to the open menu and not directly to
            // the town.
            game.Tap("Portrait").GoBack();
            Assert.True(IsMenuOpen);
            Assert.Equal("close", CornerIcon);
            // Closes the menu again, because each pass of the loop below starts in the town by
            // opening it.
            game.GoBack();

            // These are stored as actions and run one at a time below, each with a newly opened
            // menu.
            Action[] waysOut =
            [
                () => game.GoBack(),
                () => game.Tap(Cross),
                () => game.Tap("200,400"),
                () => game.Tap("menu/Storage").GoBack(),
            ];
            foreach (var leave in waysOut)
            {
                game.Tap(MenuButton);
                // While the menu is open, nothing else may take the main screen. If a way out
                // forgot to release it, the last check of the loop would fail.
                Assert.False(game.GetService<MainScreenWaiter>().IsMainScreenFree);
                leave();
                Assert.False(IsMenuOpen);
                Assert.Equal("menu-lines", CornerIcon);
                Assert.Equal(Driver.TownNode, Screen.CurrentNode);
                Assert.False(DialogWindow.IsAnyShowed);
                Assert.True(game.GetService<MainScreenWaiter>().IsMainScreenFree);
            }
        });

    [Theory]
    [InlineData("Hide", "", false), InlineData("Show Show", "", true)]
    [
        InlineData("Show Hide", "OnSideMenuHidden SideMenuWasHidden", false),
        InlineData("Show Hide Show", "OnSideMenuHidden SideMenuWasHidden", true)
    ]
    public void Reopening_a_closing_menu_reports_each_closing_once(string orders, string expected, bool isOpen) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Subscribes before the first order, so that a wrong report from hiding a menu that is
            // already closed would be seen.
            var received = RecordMessages(game, "OnSideMenuHidden", "SideMenuWasHidden");
            foreach (string order in orders.Split(' '))
            {
                // "Show" becomes the message "ShowSideMenu". For "Show Hide Show" three messages
                // are raised, and the closing in the middle is reported once by each of its two
                // messages, even though the menu ends up open.
                game.GetService<UIMessenger>().Raise(order + "SideMenu");
                // A few steps and not WaitForIdle, so that the next order can arrive while the
                // menu is still moving.
                game.Pair.Step(4);
            }
            game.WaitForIdle();
            Assert.Equal(expected, string.Join(' ', received));
            Assert.Equal(isOpen, IsMenuOpen);
            // The flag alone is not enough: the contents of the menu must really be shown or gone.
            Assert.Equal(isOpen, Screen.Texts.Contains("Privacy Policy"));
        });

    [Fact]
    public void The_cross_closes_the_screen_but_an_arrow_first_closes_its_panel() =>
        PlaySession.New.Run(game =>
        {
            var received = RecordMessages(game, "HideSideMenu");
            // Any screen can ask for another icon through this event. With these values the corner
            // shows an arrow in place of the cross.
            game.Tap("Forge").GetService<GameMessenger>().RaiseEvent(new CrossIconUpdate(true, false));
            game.WaitForIdle().CheckScreen("Menu 2 arrow").SendUiMessage("show_change_avatar_node").GoBack();
            // Another screen was opened and left in between, and the arrow must survive that.
            Assert.Equal("arrow-back", CornerIcon);
            // The first tap only uses up the arrow: the building screen stays, the cross returns
            // and "HideSideMenu" is raised once.
            game.Tap(Cross);
            Assert.Equal("BaseBuildingScreenNode", Screen.CurrentNode);
            Assert.Equal("close", CornerIcon);
            Assert.Single(received);
            // The opposite values give the dark cross. It still closes the screen, unlike the
            // arrow.
            game.GetService<GameMessenger>().RaiseEvent(new CrossIconUpdate(false, true));
            game.WaitForIdle().ExpectVisible("close-dark");
            game.Tap(Cross);
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Equal("menu-lines", CornerIcon);
            // Still one message, so closing the screen with the cross did not raise "HideSideMenu"
            // again.
            Assert.Single(received);
        });

    [Fact]
    public void The_materials_panel_closes_on_Back_or_when_another_screen_opens() =>
        PlaySession.Late.Run(game =>
        {
            game.Tap("opener").Wait(1).CheckScreen("Menu 3 materials").ExpectVisible("Materials").Tap("closer");
            Assert.DoesNotContain("Materials", Screen.Texts);
            game.Tap("opener").GoBack();
            Assert.False(Screen.Texts.Contains("Materials"));
            // Back is used up by the panel and must not open a dialogue window as well.
            Assert.False(DialogWindow.IsAnyShowed);
            game.Tap("opener").Tap("Forge");
            Assert.Equal("BaseBuildingScreenNode", Screen.CurrentNode);
            Assert.False(Screen.Texts.Contains("Materials"));
        });

    [Fact]
    public void Only_web_links_open_in_the_browser() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            using var browser = new FakeBrowser();
            game.Tap(MenuButton).Tap("Privacy Policy").Tap("User Agreement");
            Assert.Equal(["/privacy", "/terms"], browser.OpenedUrls.Select(page => new Uri(page).AbsolutePath));
            // The recorded addresses are sent directly to the local server, which must really have
            // both pages.
            Assert.All(
                browser.OpenedUrls,
                page => Assert.Equal(200, game.Pair.Server.Game.HandleRequest(new("GET", new(page), null)).Status)
            );
            // The two pages above must not count in the checks below.
            browser.OpenedUrls.Clear();

            var link = Screen.FindObjects("policy")[0];
            var media = Game.GlobalContainer.Create<SocialMediaItem>();
            // The first click is sent before an item is selected and must open nothing.
            game.SendUiMessage("MediaClick")
                .GetService<CacheDataController>()
                .AddCacheData("cache_SelectedMedia", media);
            string[] addresses = ["file:///bin/sh", "/bin/sh", "ftp://example.org/", "https://example.org/"];
            foreach (string address in addresses)
            {
                // Each address is tried in two ways, as a link within a text and as a selected
                // media item. Four addresses make eight attempts, but only the web address opens,
                // once for each way.
                link.GetComponent<Label>().Text = $"<link={address}>Read this</link>";
                media.SetData(new() { Url = address });
                game.WaitForIdle().Tap(link).SendUiMessage("MediaClick");
            }
            Assert.Equal(["https://example.org/", "https://example.org/"], browser.OpenedUrls);

            // The label still holds the last address of the loop, so that one is expected on the
            // clipboard.
            link.GetComponent<UrlTextClickComponent>().OnCopyClick();
            game.WaitForIdle().ExpectVisible("Link copied");
            Assert.Equal("https://example.org/", browser.Clipboard);
        });

    /// <summary>
    /// The caller must dispose the stage. The page is not created yet: that happens in
    /// ShowTemplate, when the configuration is already in place.
    /// </summary>
    static InterfaceFixture CreateStage(string page, GameConfig configuration)
    {
        var stage = new InterfaceFixture(new MemoryContent(("Page.xml", page)), renderer: null);
        stage.GetService<SpecialReactiveProperty<GameConfig>>().Value = configuration;
        return stage;
    }

    [Theory]
    [InlineData("LegalTermUrl", "https://example.org/terms")]
    [InlineData("LegalPolicyUrl", "https://example.org/privacy")]
    [InlineData("HelpshiftUrl", null)] // This address is not configured, so nothing is opened.
    public void A_button_can_open_a_web_page_from_the_configuration(string setting, string openedPage)
    {
        // The page attribute holds the name of a setting, not an address. The component looks up
        // the value in the configuration.
        using var stage = CreateStage(
            $"<Object is='NavButton ButtonSoundsComponent UiOpenUrlComponent' page='{setting}' clicked='OnClick'/>",
            new() { LegalTermUrl = "https://example.org/terms", LegalPolicyUrl = "https://example.org/privacy" }
        );
        using var browser = new FakeBrowser();

        stage.ShowTemplate("Page").GetComponent<Button>().Click();

        Assert.Contains(stage.Log, line => line.Contains(" SiteOpen|")); // Every click is logged.
        // SingleOrDefault gives null when nothing was opened and throws when one click opened two
        // pages.
        Assert.Equal(openedPage, browser.OpenedUrls.SingleOrDefault());
        Assert.Empty(stage.Faults);
    }

    [Fact]
    public void A_label_can_show_a_reward_from_the_configuration_with_a_plus()
    {
        // The amount is also the name of a setting: "ReferralsReward" leads to 50, and the widget
        // writes "+ 50".
        using var stage = CreateStage(
            "<Label name='label' is='UniversalTextComponent RewardTextWidget' words='label' amount='ReferralsReward'/>",
            new() { ReferralsReward = 50 }
        );
        Assert.Equal("+ 50", stage.ShowTemplate("Page").GetComponent<Label>().Text);
        Assert.Empty(stage.Faults);
    }

    /// <summary>Creates objects in the English game, and returns for each whether it is shown.</summary>
    static bool[] FindShownObjects(string objects)
    {
        using var stage = new InterfaceFixture(
            new MemoryContent(("Page.xml", $"<Object>{objects}</Object>")),
            renderer: null
        );
        // Must come before ShowTemplate, because the objects are checked against the current
        // language once they are created.
        Localization.CurrentLanguage = new(DeviceLanguage.English, "en_US");
        // The results have the order of the objects in the XML, so callers can compare them by
        // position.
        return [.. stage.ShowTemplate("Page").Transform.Children.Select(child => child.Object.ActiveSelf)];
    }

    /// <summary>
    /// Without a filter the object is shown. A list in "languages" admits only its members, "notIn"
    /// excludes its members, and an exclusion wins when both name the same language.
    /// </summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("languages='Korean'", false)]
    [InlineData("languages='English Korean'", true)]
    [InlineData("notIn='Korean'", true)]
    [InlineData("languages='English' notIn='English'", false)]
    public void An_object_can_be_limited_to_languages(string filter, bool isShownInEnglish) =>
        Assert.Equal([isShownInEnglish], FindShownObjects($"<Object is='UiLocalizationViewComponent' {filter}/>"));

    [Fact]
    public void An_object_can_be_limited_to_platforms_itself_or_by_another_object()
    {
        // Asks for the platform of the running test, so the expected values hold on any system
        // except Android, which stands for a foreign platform below.
        string thisPlatform = SystemInfo.Current.Platform;
        // The first two objects have no platforms of their own and follow the objects named "here"
        // and "elsewhere". Those come later in the page, so the names must also be found when they
        // point forward.
        Assert.Equal(
            [true, false, true, false],
            FindShownObjects(
                $"""
                <Object is="UiLocalizationViewComponent" platform="here"/>
                <Object is="UiLocalizationViewComponent" platform="elsewhere"/>
                <Object name="here" is="UiPlatformViewComponent" platforms="{thisPlatform}"/>
                <Object name="elsewhere" is="UiPlatformViewComponent" platforms="Android"/>
                """
            )
        );
    }
}
