/*
 * Builds a window for trying out notifications and flying items by hand. OpenSampleWindow waits
 * for the layout to load, prepares the gold and the mastery that several buttons share, and then
 * attaches one action to each button by its name. The actions run later, on a click, and keep
 * using the window and services captured here. CreateRecord makes the item records, which go to
 * the craft notifications directly and to CreateGear for real items.
 */
namespace Korvo.Workshop;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.UI;
using static Korvo.UI.CraftNotificationType;

/// <summary>
/// Shows SampleNotices.xml over the town. Its buttons show fake notifications through the game's own services.
/// </summary>
public static class NotificationSample
{
    public static Driver OpenSampleWindow(Driver game)
    {
        // The window becomes a child of the town's view, so that view must exist already. Loading
        // only starts here, and the result may be read after the wait below.
        var load = ResourceManager.Instance.Instantiate("SampleNotices", new(View.Find("CityScreenView").Transform));
        game.ReturnToTown().Pair.WaitUntil(() => load.Handle.IsDone, "the sample");
        var window = load.Handle.Result;
        var notices = game.GetService<NotificationController>();
        var items = game.GetService<ItemFactory>();
        var crafts = game.GetService<CraftNotificationData.Factory>();
        var gold = items.GetItem(ItemType.COIN.Of(PlayerCurrencies.SOFT, 250));
        // Mastery is assembled once, and each click on its button shows this same object.
        var mastery = game.GetService<MasteringRewardData.MasteringFactory>().Create();
        mastery.CurrentRecipeUpgrade = game.GetService<RecipeUpgradeItemFactory>()
            .CreateRecipeUpgrade(
                new()
                {
                    Type = RecipeUpgradeType.CraftTime,
                    MainIcon = "clock",
                    DescriptionKey = "building.speed",
                }
            );
        mastery.MasteredItem = CreateGear(Rarity.Common);

        OnClick("Toast", () => ShowNotification(new() { Text = "All workbenches are busy", IsCanStack = true }));
        OnClick(
            "Quest done",
            () => ShowNotification(new QuestCompleteNotificationData { Text = "Craft 3 rare swords" })
        );
        OnClick(
            "New quest",
            () => ShowNotification(new NewQuestNotificationData { Text = "The mayor has an errand", IsCanStack = true })
        );
        OnClick(
            "Warning",
            () => notices.ShowWarningNotification(new() { Text = "Not enough gold", IsCanStack = true })
        );
        // The factory takes the plain record here, not an item made from it.
        OnClick(
            "Two for one",
            () => ShowSideNotification(crafts.Create(IncreasedCount, "Two came out!", CreateRecord(Rarity.Common)))
        );
        OnClick(
            "Lucky craft",
            () => ShowSideNotification(crafts.Create(IncreasedRarity, "", CreateRecord(Rarity.Rare)))
        );
        OnClick(
            "Investment",
            () =>
                ShowSideNotification(
                    game.GetService<GrindDoubleRewardNotificationData.Factory>().Create(GrindDoubleReward, gold)
                )
        );
        OnClick(
            "Mastery",
            () =>
                ShowSideNotification(
                    game.GetService<MasteringSideNotificationData.Factory>().Create(Mastering, mastery)
                )
        );
        // Passing the same gold twice means that the item does not change in flight.
        OnClick("Gold", () => FlyItem("coins", gold, gold));
        OnClick("Doubled", () => FlyItem("coins", gold, gold, isDoubled: true));
        // Both items are created anew on each click, a common one that turns into a rare one.
        OnClick("Rarer", () => FlyItem("gear", CreateGear(Rarity.Common), CreateGear(Rarity.Rare)));
        // Releases the load itself, so the window must not be used through these actions
        // afterwards.
        OnClick("Close", load.Release);
        return game.WaitForIdle();

        // The name must match an object inside the window that has a Button.
        void OnClick(string button, Action act) => window.FindDescendant(button).GetComponent<Button>().Clicked += act;
        void ShowNotification(NotificationData news) => notices.ShowNotification(news);
        void ShowSideNotification(BaseSideNotificationData note) => notices.ShowSideNotification(note);
        ItemBase CreateGear(Rarity rarity) => items.GetItem(CreateRecord(rarity));

        // The template is the first artifact of that rarity in the config, and First throws if
        // there is none. The id is the same for all samples, so it does not tell them apart.
        InventoryItemDto CreateRecord(Rarity rarity) =>
            new()
            {
                Id = "sample",
                Types = ItemType.ITEM,
                Count = 1,
                TemplateId = game.GetService<DynamicConfig>().ItemArtifacts.First(gear => gear.Rarity == rarity).ID,
            };

        void FlyItem(string from, ItemBase item, ItemBase became, bool isDoubled = false)
        {
            // The named object launches the item, and its own rectangle gives the starting point.
            var launcher = window.FindDescendant(from).GetComponent<FlyItemComponent>();
            var start = launcher.CreateStartPointData(launcher.Object.Rect);
            start.IsRewardDoubled = isDoubled;
            // Derived from the two arguments: gold to gold gives false, and a common item that
            // becomes a rare one gives true.
            start.IsRarityIncreased = became != item;
            launcher.CreateFlyingItem(item, became, start);
        }
    }
}
