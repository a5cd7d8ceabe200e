namespace Korvo.MiniGame;

using Korvo.Const;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.UI;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Shows the forged item. The result is sent to the server when the player collects it.</summary>
public sealed class MiniGameRewardPopupView : BaseWindow
{
    CacheDataController _cacheDataController;

    [Inject]
    void Construct(CacheDataController cacheDataController) => _cacheDataController = cacheDataController;

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        // Waits one frame, because the tile for the item has just been created from the window's data.
        Clock.NextFrame(() => Object.GetComponentInChildren<BaseAnimationComponent>()?.PlayShowAnimation(), this);
    }

    public override bool HandleBackButton()
    {
        CloseMiniGame();
        return true;
    }

    public void CloseMiniGame()
    {
        Raise(GO_TO_HOME_SCREEN);

        var result = _cacheDataController.GetData<MiniGameCompleteEvent>(UIConst.CURRENT_MINI_GAME_RESULT);
        if (result == null)
            return;

        // A second click must not send the result again.
        _cacheDataController.AddCacheData(UIConst.CURRENT_MINI_GAME_RESULT, data: null);
        _gameMessenger.RaiseEvent(result);
    }
}
