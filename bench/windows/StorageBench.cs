/*
 * Opens storage, item and reward windows over the town, each twice, and prints the longest frame
 * of the opening and the average allocation once the window rests. TownBench supplies the running
 * game, and the services come from the container of the scene canvas. The local functions build on
 * each other: Measure runs an opener such as ShowCard or ShowReward, lets frames pass, samples
 * allocations and goes back. The town's own allocations are printed first, as the baseline for the
 * figures at rest.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Game.Rewards;
using Korvo.Protocol;
using Korvo.UI;

/// <summary>
/// Measures the windows of the storage and of rewards: their longest frame while they open, and the memory that they
/// allocate afterwards.
/// </summary>
static class StorageBench
{
    /// <summary>
    /// Every step advances the game by 1/30 s, so 30 frames are one second of game time.
    /// </summary>
    static readonly TimeSpan FrameTime = TimeSpan.FromSeconds(1 / 30.0);

    public static void Run() =>
        TownBench.RunInTown(
            (game, _, _) =>
            {
                var services = SceneObject.Find("SceneCanvas").Scene.Container;
                var factory = services.Resolve<ItemFactory>();
                // One list serves all the reward windows, so they show the same five currencies
                // and differ by their container.
                List<InventoryItemDto> goods =
                [
                    .. new[] { "soft", "hard", "wood", "ore", "crystal" }.Select(id => CreateRecord(ItemType.COIN, id)),
                ];
                string gear = services.Resolve<DynamicConfig>().ItemArtifacts[0].ID;

                // This has to run before the first window opens, or it would not be the town
                // alone.
                Console.WriteLine($"  the town alone allocates {MeasureIdleAllocations()} bytes a frame");
                Measure("storage", () => Send("show_inventory_screen_node"));
                Measure("gear card", () => ShowCard(ItemType.ITEM, gear, "ShowItemPopupNode"));
                Measure("rune card", () => ShowCard(ItemType.RUNE, "rune_ember_1", "ShowRuneInfoPopupNode"));
                Measure(
                    "enchantment card",
                    () => ShowCard(ItemType.ENCHANT_ITEM, "ench_owl", "ShowEnchantInfoPopupNode")
                );
                Measure("equipped gear card", () => ShowCard(ItemType.ITEM, gear, ArtifactPopupView.OpenMessage));
                Measure("selling", () => ShowCard(ItemType.ITEM, gear, "ShowSellPopupNode"));
                Measure("buying a slot", () => Send(AddSlotPopupView.OpenMessage));
                Measure("web page", () => Send("show_web_screen_node"));
                Measure("reward", () => ShowReward(new SimpleRewardContainer { Reward = goods }));
                Measure("purchase", () => ShowReward(new PurchaseRewardContainer("gems", "gem") { Reward = goods }));
                Measure("chest", () => ShowReward(new ChestRewardContainer { ChestId = "chest_gold", Reward = goods }));
                Measure(
                    "seasonal chest",
                    () => ShowReward(new ChestRewardContainer { ChestId = "chest_winter", Reward = goods })
                );
                Measure("ladder chest", () => ShowReward(new LadderRewardContainer { Reward = goods }));

                // The first round includes whatever is loaded only once, and the second shows the
                // cost of opening the window again.
                void Measure(string name, Action open)
                {
                    foreach (string time in new[] { "first", "again" })
                    {
                        // The opener runs inside the first of the 30 measured frames, so its own
                        // work counts towards the longest frame.
                        var longest = FrameTimes.Measure(game, 30, open).MaxSummary;
                        // Four seconds of game time let the opening settle, so that it does not
                        // count as allocation at rest.
                        RunFrames(120);
                        Console.WriteLine(
                            $"  {name, -24} {time} {longest}, at rest {MeasureIdleAllocations()} bytes a frame"
                        );
                        // Going back and running another second keeps this window's closing out of
                        // the next measurement.
                        GameEventMessage.SendBack();
                        RunFrames(30);
                    }
                }

                // The average is an integer division: 45 bytes in 30 frames give 1, and fewer than
                // 30 bytes give 0.
                long MeasureIdleAllocations()
                {
                    // The counter belongs to the current thread and only grows, so garbage
                    // collections do not disturb the difference, and work on other threads is not
                    // included.
                    long before = GC.GetAllocatedBytesForCurrentThread();
                    RunFrames(30);
                    return (GC.GetAllocatedBytesForCurrentThread() - before) / 30;
                }

                void RunFrames(int frames)
                {
                    for (int i = 0; i < frames; i++)
                        game.Step(FrameTime);
                }

                void Send(string message) => services.Resolve<UIMessenger>().Raise(message);

                void ShowReward(BaseRewardContainer container) =>
                    services.Resolve<RewardModel>().AddRewards(container, "Well done", isNeedCreateFlyItems: false);

                // The message carries no item, so the item goes into the cache under a fixed key
                // first, and the window is asked to open afterwards.
                void ShowCard(ItemType type, string id, string message)
                {
                    services
                        .Resolve<CacheDataController>()
                        .AddCacheData(UIConst.SELECTED_ITEM_CACHE_NAME, factory.GetItem(CreateRecord(type, id)));
                    Send(message);
                }
            }
        );

    static InventoryItemDto CreateRecord(ItemType type, string id) =>
        new()
        {
            Id = id,
            Types = type,
            TemplateId = id,
            Count = 3,
        };
}
