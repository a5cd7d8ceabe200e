/*
 * Times how the clan's aid and investment pages open, and the windows reached from them, in one
 * drawn game of the "late" save. Aid requests are added first, so that the pages have something to
 * show. Every measurement ends in the local Measure, which gives MeasureOpening a function that
 * sets up state and returns the action that opens the window. The state travels through shared
 * services, TabStorage for the tab and CacheDataController for the selected object, so it has to
 * be set before the message is sent.
 */
namespace Korvo.Bench;

using Korvo.Const;
using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI;

/// <summary>Measures the clan's pages for aid and investments, and their popups.</summary>
static class AidBench
{
    public static void Run()
    {
        using var pair = SavedGame.Get("late").Load(new ClientServerPair(isDrawn: true));
        var game = DrawnGame.Start(pair);
        var cache = game.GetService<CacheDataController>();
        var aid = game.GetService<AidRequestsConroller>();
        for (int i = 0; i < 5; i++)
            aid.AddAidRequest(ItemType.COIN.Of("wood", 5));
        // Another player's request, made by the factory and not added to the controller. It
        // reaches the gift popup through the cache further down.
        var wish = game.GetService<AidRequestEntity.Factory>()
            .Create(
                new()
                {
                    Id = "bench",
                    PlayerId = 2,
                    Nickname = "Ann",
                    RequestedItem = ItemType.COIN.Of("steel", 12),
                }
            );
        // Work that the new requests cause in these 30 frames stays out of the first measurement.
        game.Pair.Step(30);

        Measure("investments", "ShowClansScreenView", () => SelectTab("category_item_investments"));
        // Needs a save with at least one investment, because element 0 is read when the
        // preparation runs.
        MeasureAbove(
            "an investment",
            "ShowInvestmentDetails",
            () =>
                cache.AddCacheData(
                    UIConst.SELECTED_INVESTMENT_CAHCE_NAME,
                    game.GetService<InvestmentsController>().Investments[0]
                )
        );
        Measure("aid", "ShowClansScreenView", () => SelectTab("AidRequests"));
        Measure("items to request", "show_aid_screen_node", () => { });
        MeasureAbove(
            "a gift",
            "TryGiveAidItem",
            () => cache.AddCacheData("cache_SelectedAidRequest", new OtherPlayerAidRequestScrollElemet(wish))
        );

        // Stores the category object and not its id, so the id has to match an entry of
        // Categories.
        void SelectTab(string tab) =>
            game.GetService<TabStorage>().ClansData.SelectedCategory = game.GetService<TabStorage>()
                .ClansData.Categories.Find(x => x.Id == tab);

        // Opens the clan screen first. Over the town, the town's signs and bubbles would be measured too.
        void MeasureAbove(string name, string message, Action prepare) =>
            Measure(
                name,
                message,
                () =>
                {
                    game.SendUiMessage("ShowClansScreenView");
                    prepare();
                }
            );

        // The preparation runs before the opening action is returned, so it is not part of that
        // action.
        void Measure(string name, string message, Action prepare) =>
            game.MeasureOpening(
                name,
                () =>
                {
                    prepare();
                    return DrawnGame.PrepareMessage(game, message);
                }
            );
    }
}
