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
        var load = ResourceManager.Instance.Instantiate("SampleNotices", new(View.Find("CityScreenView").Transform));
        game.ReturnToTown().Pair.WaitUntil(() => load.Handle.IsDone, "the sample");
        var window = load.Handle.Result;
        var notices = game.Get<NotificationController>();
        var items = game.Get<ItemFactory>();
        var crafts = game.Get<CraftNotificationData.Factory>();
        var gold = items.GetItem(ItemType.COIN.Of(PlayerCurrencies.SOFT, 250), null);
        var mastery = game.Get<MasteringRewardData.MasteringFactory>().Create();
        mastery.CurrentRecipeUpgrade = game.Get<RecipeUpgradeItemFactory>()
            .CreateRecipeUpgrade(
                new()
                {
                    Type = RecipeUpgradeType.CraftTime,
                    MainIcon = "clock",
                    DescriptionKey = "building.speed",
                }
            );
        mastery.MasteredItem = Gear(Rarity.Common);

        On("Toast", () => Tell(new() { Text = "All workbenches are busy", IsCanStack = true }));
        On("Quest done", () => Tell(new QuestCompleteNotificationData { Text = "Craft 3 rare swords" }));
        On(
            "New quest",
            () => Tell(new NewQuestNotificationData { Text = "The mayor has an errand", IsCanStack = true })
        );
        On("Warning", () => notices.ShowWarningNotification(new() { Text = "Not enough gold", IsCanStack = true }));
        On("Two for one", () => Note(crafts.Create(IncreasedCount, "Two came out!", Record(Rarity.Common))));
        On("Lucky craft", () => Note(crafts.Create(IncreasedRarity, "", Record(Rarity.Rare))));
        On(
            "Investment",
            () => Note(game.Get<GrindDoubleRewardNotificationData.Factory>().Create(GrindDoubleReward, gold))
        );
        On("Mastery", () => Note(game.Get<MasteringSideNotificationData.Factory>().Create(Mastering, mastery)));
        On("Gold", () => Fly("coins", gold, gold));
        On("Doubled", () => Fly("coins", gold, gold, isDoubled: true));
        On("Rarer", () => Fly("gear", Gear(Rarity.Common), Gear(Rarity.Rare)));
        On("Close", load.Release);
        return game.WaitForIdle();

        void On(string button, Action act) => window.FindDescendant(button).GetComponent<Button>().Clicked += act;
        void Tell(NotificationData news) => notices.ShowNotification(news);
        void Note(BaseSideNotificationData note) => notices.ShowSideNotification(note);
        ItemBase Gear(Rarity rarity) => items.GetItem(Record(rarity), null, Rarity.None);

        InventoryItemDto Record(Rarity rarity) =>
            new()
            {
                Id = "sample",
                Types = ItemType.ITEM,
                Count = 1,
                TemplateId = game.Get<DynamicConfig>().ItemArtifacts.First(gear => gear.Rarity == rarity).ID,
            };

        void Fly(string from, ItemBase item, ItemBase became, bool isDoubled = false)
        {
            var launcher = window.FindDescendant(from).GetComponent<FlyItemComponent>();
            var start = launcher.CreateStartPointData(launcher.Object.Rect);
            start.IsRewardDoubled = isDoubled;
            start.IsRarityIncreased = became != item;
            launcher.CreateFlyingItem(item, became, start);
        }
    }
}
