/*
 * Drives the reward popups, the chest window and the queue behind them, from the arrival of a
 * reward until the town screen is back. RewardModel holds the queue and the current reward, and
 * RewardFactory turns reward containers into the data to show. Many checks rely on timing: they
 * wait for a set span to catch a state in between, such as items in flight, and use WaitForIdle
 * where the end state counts. SlowDisk holds back loaded content for the test of slow loading.
 */
namespace Korvo.Tests.Items;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.LocalServer;
using Korvo.Protocol;
using Korvo.Settings.Content;
using Korvo.UI;

/// <summary>
/// The input, the screen and the content queue are reached through static members, so tests that
/// use them must not run side by side. xUnit runs the classes of one collection one after another.
/// </summary>
[Collection(nameof(SingleClientCollection))]
public sealed class RewardSessionTests
{
    const string Popup = "RewardPopupNode";

    static TimeSpan Seconds(double seconds) => TimeSpan.FromSeconds(seconds);

    static InventoryItemDto CreateRecord(ItemType type, string id) =>
        new()
        {
            Id = Guid.NewGuid().ToString(),
            Types = type,
            TemplateId = id,
            Count = 1,
        };

    /// <summary>
    /// Counts anew at each read, so the moment of reading matters: the items are gone once their
    /// flight is over.
    /// </summary>
    static int Flying => Screen.FindObjects("FlyingItem").Length;

    [Fact]
    public void Every_reward_type_opens_with_its_own_layout() =>
        PlaySession.Middle.Run(game =>
        {
            // Taken from the enum, so a new reward type is tested here unless it is added to the
            // exceptions.
            var kinds = Enum.GetValues<RewardsType>()
                .Except([
                    RewardsType.ExtractedResources,
                    RewardsType.Mail,
                    RewardsType.Character,
                    RewardsType.Quest,
                    RewardsType.ChestReward,
                ])
                .ToArray();
            var headlines = new HashSet<string>();
            foreach (var kind in kinds)
            {
                game.ShowReward(kind).Wait(Seconds(2.2)).CheckScreen($"Reward {kind}");
                // Add returns false if another type has already shown exactly the same texts.
                Assert.True(headlines.Add(string.Join(' ', Screen.Texts)));
                if (kind == RewardsType.CraftOffer)
                    game.Wait(Seconds(11)).WaitForIdle(); // An offer is not collected, but expires.
                else
                    game.Tap(Screen.ClickTargets.Single(target => target.GetComponent<NavButton>())).Wait(Seconds(2));
                Assert.Equal($"{Driver.TownNode} after {kind}", $"{Screen.CurrentNode} after {kind}");
                Assert.Null(game.GetService<RewardModel>().CurrentReward);
            }
        });

    [Fact]
    public void Rewards_are_queued_and_wait_while_the_queue_is_paused() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // The queue continues after as many calls as have paused it. A call too many has no effect.
            var queue = game.GetService<RewardModel>();
            // Comes before the pauses to show that it is not saved up: two pauses still need two
            // further calls.
            queue.TryContinueQueue();
            queue.TryPauseQueue();
            queue.TryPauseQueue();

            game.ShowReward(RewardsType.CraftOffer)
                .ShowReward(RewardsType.NewRecipeSoftTutor)
                .ShowReward(RewardsType.Simple);
            queue.AddRewards(
                new SimpleRewardContainer { Reward = [CreateRecord(ItemType.COIN, "wood")] },
                "Still",
                isNeedCreateFlyItems: false
            );
            // Undoes the first of two pauses, so the town must still be on screen.
            queue.TryContinueQueue();
            game.WaitForIdle();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            queue.TryContinueQueue();

            game.WaitForIdle().GoBack().ExpectVisible("A stroke of luck!"); // An offer must be answered, or expire.
            // The offer runs out during this wait and the recipe takes its place; going back
            // closes the recipe and brings up the resources.
            game.Wait(Seconds(11))
                .ExpectVisible("New recipe!")
                .GoBack()
                .WaitForIdle()
                .ExpectVisible("Resources collected");
            Assert.Equal(0, Flying);

            // The items of this reward fly, although the last ones did not.
            game.TapWithoutWaiting("Collect").Pair.Step(15);
            // Counted after a few steps, because waiting until idle would miss the flight.
            Assert.NotEqual(0, Flying);
            // The wait lets the earlier items land, so that the zero below is due to this reward
            // alone.
            game.Wait(Seconds(4)).ExpectVisible("Still").TapWithoutWaiting("Collect").Pair.Step(15);
            Assert.Equal(0, Flying);
            game.WaitForIdle();
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Null(queue.CurrentReward);
        });

    [Fact]
    public void A_chest_opens_before_it_shows_what_it_held() =>
        PlaySession.New.Run(game =>
        {
            // Grants one chest of every template in one turn. The loop below relies on their being
            // shown in the order of the templates.
            game.RunTurn(turn => turn.Grant(turn.Config.ChestTemplates.Select(chest => ItemType.LOOTBOX.Of(chest.Id))));
            // Neither this tap nor the Escape key may skip or close the chest while it opens.
            game.SaveScreenshot("Chest 1 shut").TapWithoutWaiting("640,650");
            Assert.Empty(Screen.FindObjects("Collect"));
            PlayerInput.PressKey(Key.Escape);
            PlayerInput.ReleaseKey(Key.Escape);
            game.Wait(Seconds(0.55)).SaveScreenshot("Chest 2 bursting");
            Assert.Equal("ChestScreenNode", Screen.CurrentNode);
            foreach (var chest in game.GetService<DynamicConfig>().ChestTemplates)
            {
                game.Wait(Seconds(2.5)).CheckScreen($"Chest 3 {chest.Id}").ExpectVisible(chest.Name.Translate());
                foreach (var item in game.GetService<RewardModel>().CurrentReward.Rewards)
                    game.ExpectVisible(item.ItemNameLocalized);
                game.TapWithoutWaiting("Collect").Pair.Step(15);
                Assert.NotEqual(0, Flying);
                // Also brings up the next chest, or the town after the last one.
                game.WaitForIdle();
            }
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    /// <summary>
    /// After two seconds the window still waits, so the chest can open; after six it has given up
    /// and shows the rewards without the chest.
    /// </summary>
    [Theory]
    [InlineData(2, true), InlineData(6, false)] // The window waits for five seconds.
    public void A_slowly_loading_chest_opens_on_arrival_unless_it_timed_out(int late, bool opens) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            // Must run before the disk is replaced, so that later the window is there at once and
            // just the content of the next chest is held back.
            game.GiveChest("chest_wood").Wait(Seconds(3)).Tap("Collect"); // Loads the window itself.
            var disk = new SlowDisk();
            AsyncServices.Content = disk;
            game.GiveChest("chest_gold").Wait(Seconds(late));
            Assert.Equal("ChestScreenNode", Screen.CurrentNode);
            // Collect is missing while the window waits for the chest, and present once it has
            // given up.
            Assert.Equal(opens, Screen.FindObjects("Collect") is []);

            disk.IsStuck = false;
            game.Wait(Seconds(0.6));
            // A chest that came in time stands at full size shortly after its arrival. One that is
            // too late must not appear any more, so the list is empty.
            Assert.Equal(
                opens ? [1f] : [],
                SceneObject.FindActiveComponents<Chest3DWidget>().Select(chest => chest.Transform.LocalScale.X)
            );
            // The chest that opens has not shown its tiles yet, whereas in the other case they are
            // already there.
            Assert.Equal(opens, Screen.FindObjects("RewardTile") is []);
            game.Wait(Seconds(2)).ExpectVisible("RewardTile").Tap("Collect");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
            Assert.Null(game.GetService<RewardModel>().CurrentReward);
        });

    [Theory]
    [InlineData(RewardsType.Simple), InlineData(RewardsType.Ladder)]
    public void A_reward_hides_the_screen_behind_it(RewardsType kind) =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.Tap("Storage").ShowReward(kind).Wait(Seconds(3));
            Assert.Empty(Screen.FindObjects("Armour").Concat(Screen.FindObjects("CurrencyCounter")));
            game.Tap("Collect").ExpectVisible("Armour").ExpectVisible("CurrencyCounter");

            // This time the reward is left by a message instead of Collect, and the screens behind
            // it must come back all the same.
            game.ShowReward(kind)
                .SendUiMessage("GoToHomeScreen")
                .ExpectVisible("Battle")
                .ExpectVisible("CurrencyCounter")
                .Tap("Storage")
                .ExpectVisible("Armour");
        });

    [Fact]
    public void A_chest_that_fails_to_load_still_gives_its_rewards() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("lost_chest");
            game.GetService<SpecialReactiveProperty<ClientConfigs>>()
                .Value.ChestsConfig.TryGetChest("chest_wood", out var look);
            // Changed before the chest is given, so that its window asks for a template that
            // cannot be loaded.
            look.ChestTemplate = new("lost_chest");
            game.GiveChest("chest_wood").Wait(Seconds(1)).ExpectVisible("RewardTile").Tap("Collect");
            Assert.Equal(Driver.TownNode, Screen.CurrentNode);
        });

    [Fact]
    public void Unknown_rewards_are_logged_and_the_others_are_shown() =>
        PlaySession.New.WithoutWindow.Run(game =>
        {
            game.AllowErrors("nothing", "is NULL");
            var factory = game.GetService<RewardFactory>();
            var config = game.GetService<DynamicConfig>();
            string blade = config.ItemArtifacts[0].ID;
            var list = factory.CreateRewardData(
                new SimpleRewardContainer
                {
                    Reward =
                    [
                        CreateRecord(ItemType.ITEM, blade),
                        CreateRecord(ItemType.ITEM, "nothing"),
                        CreateRecord(ItemType.ITEM, blade),
                        CreateRecord(ItemType.MODIFIER, config.ModifierTemplates[0].Id),
                        CreateRecord(ItemType.COIN, "hard"), // Not shown, because a boost ends the list.
                    ],
                }
            );
            // The two blades merge into a count of 2, the unknown item is left out, and the
            // modifier appears with a count of 0 although its record says 1.
            Assert.Equal(
                [(ItemType.ITEM, 2L), (ItemType.MODIFIER, 0L)],
                list.Rewards.Select(item => (item.ItemType, item.ItemCount))
            );

            Assert.Empty(factory.CreateRewardData(new SimpleRewardContainer()).Rewards);
            Assert.Equal(
                ChestScreenView.OpenMessage,
                factory.CreateRewardData(new ChestRewardContainer { ChestId = "nothing" }).OpenHandlerViewEventName
            );
            var first = factory.CreateRewardData(
                new MasterLevelUpRewardContainer { BuildingType = HousesConst.FORGE_HOUSE, MasterLevel = 0 }
            );
            Assert.Equal(0, ((MasterLevelUpRewardData)first).MasterEfficiencyData[1]);

            // A mastered recipe is only a notification, and does not wait in the queue.
            var queue = game.GetService<RewardModel>();
            // An unknown recipe must not block the known one that follows.
            queue.AddRewards(
                new RecipeMasteringRewardContainer { NewCraftId = "nothing", IsMaxMastering = true },
                message: "",
                isNeedCreateFlyItems: true
            );
            // The null check passes over recipes without upgrade data.
            var step = config.CraftRecipes.Find(recipe => recipe.UpgradeData?.Type == RecipeUpgradeType.CraftTime);
            queue.AddRewards(
                new RecipeMasteringRewardContainer { NewCraftId = step.Id },
                message: "",
                isNeedCreateFlyItems: true
            );
            game.WaitForIdle().ExpectVisible(step.UpgradeData.DescriptionKey.Translate());
            Assert.Null(queue.CurrentReward);

            // If the server has sent no reward, an empty one of the ladder is shown.
            queue.AddRewards(null, message: "", isNeedCreateFlyItems: true);
            game.WaitForIdle();
            Assert.Equal("LadderRewardNode", Screen.CurrentNode);
        });

    /// <summary>
    /// Passes work on at once but holds back the callbacks while IsStuck is set, so a load takes as
    /// long as the test likes. Nothing is dropped meanwhile: the calls of RunCallbacks after the
    /// release reach the inner queue, which still has the work.
    /// </summary>
    sealed class SlowDisk : IWorkQueue
    {
        readonly InlineWorkQueue _lane = new();

        public bool IsStuck { get; set; } = true;

        public void Enqueue<T>(Func<T> work, Action<T, Exception> done) => _lane.Enqueue(work, done);

        public void RunCallbacks()
        {
            if (!IsStuck)
                _lane.RunCallbacks();
        }

        public void Dispose() => _lane.Dispose();
    }
}
