/*
 * Opens two popups for aid requests in the client. One is reached by a message and a tap on an
 * item; the other needs a selected request, so its route builds one itself and puts it in the
 * client's cache.
 */
namespace Korvo.Workshop;

using Korvo.Game.Player;
using Korvo.Social;
using Korvo.UI;

sealed class AidRoutes : IGalleryRoutes
{
    public Dictionary<string, Action<Driver>> Routes =>
        new()
        {
            ["CreateAidRequestPopupNode"] = game => game.SendUiMessage("show_aid_screen_node").Tap("AidItem"),
            ["ChooseItemsForAidRequestsPopupNode"] = game =>
            {
                var request = game.GetService<AidRequestEntity.Factory>()
                    .Create(
                        new()
                        {
                            Id = "gallery",
                            PlayerId = 2,
                            Nickname = "Petra Oakenshaw",
                            RequestedItem = ItemType.COIN.Of("steel", 12),
                        }
                    );
                // The request must be in the cache before the message is sent, because the message
                // itself does not say which request is meant.
                game.GetService<CacheDataController>()
                    .AddCacheData("cache_SelectedAidRequest", new OtherPlayerAidRequestScrollElemet(request));
                game.SendUiMessage("TryGiveAidItem");
            },
        };
}
