namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.SceneManagment;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Handles a close button: it returns to the home screen or, in a battle, only closes the map.</summary>
public sealed class CloseButtonHelper : Component
{
    CacheDataController _cacheController;
    UIMessenger _uiMessenger;
    SceneManager _sceneManager;

    [Inject]
    void Construct(CacheDataController cacheController, UIMessenger uiMessenger, SceneManager sceneManager)
    {
        _cacheController = cacheController;
        _uiMessenger = uiMessenger;
        _sceneManager = sceneManager;
    }

    public void OnCloseClick()
    {
        if (_sceneManager.IsUIGraphInBattleMode)
        {
            _uiMessenger.Raise(MAP_CLOSE);
            return;
        }

        _uiMessenger.Raise(GO_TO_HOME_SCREEN);
        // No building is selected any more.
        _cacheController.AddCacheData(UIConst.LAST_HOUSE_CACHE_NAME, null);
        _cacheController.AddCacheData(UIConst.SELECTED_HOUSE_CACHE_NAME, null);
    }
}
