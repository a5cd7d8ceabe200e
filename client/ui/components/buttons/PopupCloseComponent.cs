/*
 * Sends the back event for its own object, then stores the town hall as the selected house, and
 * last raises an optional message, so a handler of that message already finds the new selection in
 * the cache.
 */
namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>Closes a popup of the city, and selects the town hall again.</summary>
[Unused]
public sealed class PopupCloseComponent : Component
{
    /// <summary>
    /// If empty, no further message is raised.
    /// </summary>
    [Authored("then")]
    string _raiseGameEventClosePopup = "";
    UIMessenger _uiMessenger;
    Player _player;
    CacheDataController _cacheController;

    [Inject]
    void ConstructCacheItem(UIMessenger uiMessenger, Player player, CacheDataController cacheController)
    {
        _uiMessenger = uiMessenger;
        _player = player;
        _cacheController = cacheController;
    }

    public void ClosePopup()
    {
        GameEventMessage.SendBack(Object);
        _cacheController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, _player.Houses.TownHall);
        if (!string.IsNullOrEmpty(_raiseGameEventClosePopup))
            _uiMessenger.Raise(_raiseGameEventClosePopup);
    }
}
