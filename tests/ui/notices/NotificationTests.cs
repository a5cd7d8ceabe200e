/*
 * Plays the real game through a Driver and checks when toasts, warnings and side notifications
 * become readable, in which order, and what happens when a dialogue, a reward or a destroyed
 * widget interferes. Requests go to NotificationController, or straight to NotificationSpawner
 * where a test wants to get past the controller. Game time moves through game.Wait, often inside
 * GetTextAfter, so the waits within one test add up and the order of the calls matters. The tests
 * compare texts joined with '|' from top to bottom, where an empty string means that nothing is
 * readable.
 */
namespace Korvo.Tests.UI;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.UI.CraftNotificationType;

/// <summary>Toasts, warnings and side notifications over the real town.</summary>
[Collection(nameof(SingleClientCollection))]
public sealed class NotificationTests
{
    /// <summary>
    /// Searched anew on each access, so it finds the new spawner after the old one has been
    /// destroyed and replaced. Single throws when there is no active spawner or more than one, so
    /// it must not be used between those two steps.
    /// </summary>
    static NotificationSpawner Spawner => SceneObject.FindActiveComponents<NotificationSpawner>().Single();

    /// <summary>The readable texts, from top to bottom.</summary>
    static string GetShownText() =>
        string.Join(
            '|',
            SceneObject
                .FindActiveComponents<BaseNotificationWidget>()
                .Where(widget => widget.GetComponent<CanvasGroup>().Alpha > 0.5f)
                .OrderByDescending(widget => widget.Transform.Position.Y)
                .Select(widget => widget.Object.GetComponentsInChildren<Label>().Last().Text)
        );

    /// <summary>
    /// Lets the game run first and reads the texts afterwards. Some callers ignore the result and
    /// only let time pass.
    /// </summary>
    static string GetTextAfter(Driver game, double seconds)
    {
        game.Wait(seconds);
        return GetShownText();
    }

    /// <summary>
    /// Takes the first artifact of this rarity in the game's own configuration, so the tests depend
    /// on no particular template ID. First throws when the configuration has none of that rarity.
    /// </summary>
    static InventoryItemDto CreateGear(Driver game, Rarity rarity) =>
        new()
        {
            Id = "gear",
            Types = ItemType.ITEM,
            Count = 1,
            TemplateId = game.GetService<DynamicConfig>().ItemArtifacts.First(gear => gear.Rarity == rarity).ID,
        };

    /// <summary>
    /// The item and the type are the same each time, so the notifications made here differ only in
    /// their text.
    /// </summary>
    static CraftNotificationData CreateNotification(Driver game, string text) =>
        game.GetService<CraftNotificationData.Factory>().Create(IncreasedCount, text, CreateGear(game, Rarity.Common));

    [Fact]
    public void Toasts_appear_one_at_a_time_and_equal_texts_are_merged() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The six requests below are made before any game time passes. They need just two
            // toasts: "early", which keeps its plain text however often it is repeated, and
            // "sword", which counts its three requests.
            var notices = game.GetService<NotificationController>();
            foreach (string text in "early sword sword early sword".Split(' '))
                notices.ShowNotification(new() { Text = text, IsCanStack = text == "sword" });
            // A different data class with the same text is merged too: "early" gets neither a
            // count nor a second toast, although this request may stack.
            notices.ShowNotification(new QuestCompleteNotificationData { Text = "early", IsCanStack = true });
            // The elements are evaluated from left to right, so the first text is read after 2
            // seconds and the second after 3 seconds in total.
            Assert.Equal(["early", "sword (3)"], [GetTextAfter(game, 2), GetTextAfter(game, 1)]);
            // Arrives while "sword (3)" is on the screen and raises the count of that toast to 4,
            // although this request does not set IsCanStack.
            notices.ShowNotification(new() { Text = "sword" });
            Assert.Equal(["sword (4)", ""], [GetTextAfter(game, 1.5), GetTextAfter(game, 0.7)]); // The count adds no time.
        });

    [Fact]
    public void An_urgent_message_replaces_only_the_current_toast() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var notices = game.GetService<NotificationController>();
            foreach (string text in (string[])["a", "b", "c"])
                notices.ShowNotification(new() { Text = text });
            Assert.Equal("a", GetTextAfter(game, 1));
            // Goes to the spawner and not to the controller, so the message does not queue behind
            // "b" and "c". It takes the place of "a", which does not come back afterwards.
            Spawner.CreateNotification(new() { Text = "now", ShowTime = 1 }, null);
            // The readings are 1, 2.5, 5 and 7.5 seconds after the urgent message. With a ShowTime
            // of 1, "now" has made room for "b" by the second reading, and the rest of the queue
            // follows in its old order.
            Assert.Equal(
                ["now", "b", "c", ""],
                [GetTextAfter(game, 1), GetTextAfter(game, 1.5), GetTextAfter(game, 2.5), GetTextAfter(game, 2.5)]
            );
        });

    [Fact]
    public void A_toast_waits_until_an_open_reward_is_collected() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The toast is requested before the reward opens, but no time passes in between. The
            // reward must therefore hold back a toast that was already accepted, not just later
            // ones.
            game.GetService<NotificationController>()
                .ShowNotification(new QuestCompleteNotificationData { Text = "done" });
            game.ShowReward(RewardsType.Simple);
            Assert.Equal("", GetShownText());
            game.Tap("Collect");
            Assert.Equal("done", GetTextAfter(game, 1));
        });

    [Theory, InlineData(false), InlineData(true)]
    public void Toasts_and_side_notifications_wait_until_a_dialogue_ends(bool isHint) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var notices = game.GetService<NotificationController>();
            notices.ShowNotification(new() { Text = "before" });
            notices.ShowNotification(new() { Text = "next" });
            // "before" must be on the screen when the dialogue starts, because the end of the test
            // checks that an interrupted toast returns. "next" covers a toast that was still
            // waiting.
            Assert.Equal("before", GetTextAfter(game, 0.5));
            var phrase = new DialogPhraseDTO(
                "tutor.again",
                CharacterPositionType.left,
                "char_roland",
                "",
                true,
                0,
                true,
                1,
                default
            );
            // A hint and a full dialogue are started by different methods of the controller, and
            // both must hold the notifications back.
            if (isHint)
                game.GetService<DialogController>().PlayDialogHint(new() { Phrases = [phrase] });
            else
                game.GetService<DialogController>().PlayDialog(new() { Phrases = [phrase] }, true, null);
            GetTextAfter(game, 1);
            // These three requests come in the middle of the dialogue. Only the warning may appear
            // at once; the toast and the side notification have to wait.
            notices.ShowNotification(new() { Text = "meanwhile" });
            notices.ShowSideNotification(CreateNotification(game, "note"));
            notices.ShowWarningNotification(new() { Text = "answer" });
            Assert.Equal("answer", GetTextAfter(game, 1));
            // This tap ends the dialogue. Without it, the waiting notifications would stay hidden.
            game.Tap(new System.Numerics.Vector2(640, 640));
            // The interrupted "before" is shown again together with the side notification, which
            // stands higher and so comes first in the text. Then follow "next", queued before the
            // dialogue, and "meanwhile", queued during it.
            Assert.Equal(
                ["note|before", "next", "meanwhile"],
                [GetTextAfter(game, 1), GetTextAfter(game, 2), GetTextAfter(game, 2)]
            );
        });

    /// <summary>
    /// With 1 second the toast "a" is already running when its spawner disappears; with 0 seconds
    /// no game time has passed since the request. The result must be the same in both cases.
    /// </summary>
    [Theory]
    [InlineData("widget", 1), InlineData("spawner", 1), InlineData("spawner", 0)]
    public void Toasts_continue_after_their_widget_or_spawner_is_destroyed(string victim, double seconds) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("cannot be moved below a destroyed object");
            var notices = game.GetService<NotificationController>();
            notices.ShowNotification(new() { Text = "a" });
            notices.ShowNotification(new() { Text = "b" });
            GetTextAfter(game, seconds);
            // Whatever is destroyed, "a" is lost with it and is not repeated. The controller must
            // notice that the toast is gone, or "b" would wait forever.
            if (victim == "widget")
                Spawner.GetFromCreated(new()).Object.Destroy();
            else
            {
                // Destroys the parent and with it the spawner, so the next two requests are made
                // while nothing exists that could show them.
                Spawner.Transform.Parent.Object.Destroy();
                notices.ShowWarningNotification(new() { Text = "warning" });
                notices.ShowSideNotification(CreateNotification(game, "note"));
                // Five seconds is longer than a toast lasts in these tests. The requests must be
                // kept all that time, not used up unseen, because they are expected below as soon
                // as a new spawner exists.
                Assert.Equal("", GetTextAfter(game, 5));
                Korvo.Core.Content.ResourceManager.Instance.Instantiate(
                    "Notifications",
                    new(GlobalCanvas.Instance.Transform)
                );
            }
            // One toast, one side notification and one warning can be readable together. The texts
            // are sorted by name, so their places on the screen do not matter here.
            Assert.Equal(
                victim == "widget" ? ["b"] : ["b", "note", "warning"],
                GetTextAfter(game, 1).Split('|').Order()
            );
        });

    [Fact]
    public void Up_to_five_warnings_appear_at_once_unless_one_is_not_stackable() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var notices = game.GetService<NotificationController>();
            var ended = new List<int>();
            // Each pass has its own variable "number", so each callback records the number of its
            // own warning.
            foreach (int number in Enumerable.Range(1, 6))
            {
                // The spawner takes all six although IsCanStack is not set. The calls to the
                // controller further down are the ones that test this flag.
                Spawner.CreateWarningNotification(new() { Text = $"{number}" }, () => ended.Add(number));
                GetTextAfter(game, 0.1);
            }
            // Only about 0.6 seconds have passed, so no warning has run out yet. The sixth has
            // pushed out the first, whose callback runs at that moment.
            Assert.Equal([1], ended);
            GetTextAfter(game, 3);
            // Each callback has run exactly once, also that of the warning that was pushed out.
            Assert.Equal([1, 2, 3, 4, 5, 6], ended);
            // All warnings have ended, but five widgets are still active for the next ones. This
            // is why the shown texts are filtered by Alpha and not by activity.
            Assert.Equal(5, SceneObject.FindActiveComponents<WarningNotificationWidget>().Count());

            notices.ShowWarningNotification(new() { Text = "a", IsCanStack = true });
            notices.ShowWarningNotification(new() { Text = "b" });
            // "b" may still join the stackable "a", but while "b" is shown even a stackable
            // warning is refused. It is not queued either: the screen is empty after "a" and "b".
            notices.ShowWarningNotification(new() { Text = "dropped", IsCanStack = true });
            Assert.Equal(["a", "b"], GetTextAfter(game, 1).Split('|').Order());
            Assert.Equal("", GetTextAfter(game, 1.5));
            Assert.Null(notices.CurrentWarningNotification);
        });

    [Fact]
    public void Four_side_notifications_are_shown_and_the_fifth_waits() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            var notices = game.GetService<NotificationController>();
            // In the second round, the widgets already exist and appear without a delay.
            for (int round = 0; round < 2; round++)
            {
                foreach (char text in "abcde")
                    notices.ShowSideNotification(CreateNotification(game, $"{text}"));
                // The first four stand from top to bottom in the order of the requests.
                Assert.Equal("a|b|c|d", GetTextAfter(game, 1.5));
                Assert.Equal("e", GetTextAfter(game, 2.2));
                Assert.Empty(Screen.FindFlaws());
                Assert.Equal("", GetTextAfter(game, 2));
            }
            // Ten notifications in two rounds have needed just four widgets, so the widgets are
            // used again and not created for each notification.
            Assert.Equal(4, SceneObject.FindActiveComponents<SideNotificationWidget>().Count());
        });

    [Fact]
    public void The_sample_window_shows_every_kind_of_notification() =>
        PlaySession.New.Run(game =>
        {
            NotificationSample.OpenSampleWindow(game);
            string buttons = "Toast,Toast,Quest done,New quest,Two for one,Lucky craft,Investment,Mastery,Warning";
            // Tapping without waiting keeps all nine requests close together, so that they compete
            // for the screen.
            foreach (string button in buttons.Split(','))
                game.TapWithoutWaiting(button);
            game.Wait(1).CheckScreen("Notices 3 sample");
            // Six texts are one toast, four side notifications and one warning. The two equal
            // toasts are merged, and the two quest messages are still queued behind them.
            Assert.Equal(6, GetShownText().Split('|').Length);
            game.ExpectVisible("All workbenches are busy (2)").Wait(2).ExpectVisible("Craft 3 rare swords");
            game.Wait(2.5).ExpectVisible("The mayor has an errand");
            game.Tap("Gold")
                .TapWithoutWaiting("Doubled")
                .Wait(0.55)
                .SaveScreenshot("Notices 4 doubled")
                .ExpectVisible("×2");
            game.Wait(2)
                .TapWithoutWaiting("Rarer")
                .Wait(0.55)
                .SaveScreenshot("Notices 5 rarer")
                .ExpectVisible("star")
                .Tap("Close");
            // "Warning" is one of the buttons in the sample window, so its absence shows that the
            // window has closed.
            Assert.DoesNotContain("Warning", Screen.Texts);
            // All sounds must be in a loaded bank.
            Assert.DoesNotContain(game.Pair.Log, line => line.Contains("EventNotFound"));
        });

    [Fact]
    public void Each_kind_of_side_notification_shows_its_own_pictures() =>
        PlaySession.New.Run(game =>
        {
            var notices = game.GetService<NotificationController>();
            var rare = game.GetService<ItemFactory>().GetItem(CreateGear(game, Rarity.Rare), null, Rarity.None);
            var wood = game.GetService<PlayerCurrencies>().GetCurrencyItem("wood");
            var recipe = game.GetService<DynamicConfig>().CraftRecipes[0];
            // Gives one string for each visible side notification, from top to bottom, with the
            // names of its active pictures separated by spaces. Images without a sprite are left
            // out, so an empty slot does not change the result.
            string[] Pictures() =>
                [
                    .. SceneObject
                        .FindActiveComponents<SideNotificationWidget>()
                        .Where(widget => widget.GetComponent<CanvasGroup>().Alpha > 0)
                        .OrderByDescending(widget => widget.Transform.Position.Y)
                        .Select(widget =>
                            string.Join(
                                ' ',
                                widget
                                    .Object.GetComponentsInChildren<Image>(includeInactive: false)
                                    .Select(image => image.Sprite?.Name)
                                    .OfType<string>()
                            )
                        ),
                ];

            notices.ShowNotification(new QuestCompleteNotificationData { Text = "Craft 3 rare swords" });
            notices.ShowNotification(new NewQuestNotificationData { Text = "A new quest" });
            notices.ShowWarningNotification(new() { Text = "Not enough gold", IsCanStack = true });
            notices.ShowSideNotification(
                game.GetService<CraftNotificationData.Factory>()
                    .Create(IncreasedCount, "Two for one!", CreateGear(game, Rarity.Rare))
            );
            notices.ShowSideNotification(
                game.GetService<CraftNotificationData.Factory>()
                    .Create(IncreasedRarity, "", CreateGear(game, Rarity.Rare))
            );
            notices.ShowSideNotification(
                game.GetService<GrindDoubleRewardNotificationData.Factory>().Create(GrindDoubleReward, wood)
            );
            notices.ShowSideNotification(
                game.GetService<IncreasedRarityByInvestmentNotificationData.Factory>().Create(GrindDoubleReward, rare)
            );
            // No request above contains the text "Lucky! It came out rare", so the game must have
            // composed it from the data.
            game.Wait(1).CheckScreen("Notices 1 luck").ExpectVisible("Lucky! It came out rare");
            string small = rare.ItemIconSmall;
            Assert.Equal(
                [$"{small} {small}", small, "icon_recipe_upgrade_number wood", $"rarity_icn_investment {small}"],
                Pictures()
            );

            // Lets the first four side notifications end. Otherwise they would take the places of
            // the three that follow, and Pictures would list them too.
            game.Wait(2);
            RecipeUpgradeDto[] steps =
            [
                new()
                {
                    Type = RecipeUpgradeType.CraftTime,
                    MainIcon = "clock",
                    DescriptionKey = "building.speed",
                },
                new()
                {
                    Type = RecipeUpgradeType.NewRecipe,
                    NewRecipeId = recipe.Id,
                    DescriptionKey = "town_screen.craft",
                },
                new()
                {
                    Type = RecipeUpgradeType.GuaranteedRarity,
                    NewItem = new() { Id = rare.ItemId, Value = 1 },
                    DescriptionKey = "town_screen.craft",
                },
            ];
            foreach (var step in steps)
                notices.ShowSideNotification(
                    game.GetService<MasteringSideNotificationData.Factory>().Create(Mastering, Reward(step))
                );
            game.Wait(1)
                .CheckScreen("Notices 2 mastery")
                .ExpectVisible("A new quest")
                .ExpectVisible("building.speed".Translate());
            // Each type of upgrade finds its picture differently: "clock" is given directly as
            // MainIcon, the recipe's icon is looked up by NewRecipeId, and the guaranteed rarity
            // shows the item's normal icon on a ground for its rarity.
            Assert.Equal(["clock", recipe.Icon, $"ground-rare {rare.ItemIcon}"], Pictures());

            MasteringRewardData Reward(RecipeUpgradeDto step)
            {
                // The notification expects a reward and not a bare upgrade, so the step is turned
                // into an upgrade item and put into an otherwise fresh reward.
                var reward = game.GetService<MasteringRewardData.MasteringFactory>().Create();
                reward.CurrentRecipeUpgrade = game.GetService<RecipeUpgradeItemFactory>().CreateRecipeUpgrade(step);
                return reward;
            }
        });
}
