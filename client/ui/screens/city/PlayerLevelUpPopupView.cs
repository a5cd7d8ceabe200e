namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Player;
using Korvo.Game.Rewards;

/// <summary>
/// Shows the first new level that the player has not seen yet. Other rewards wait until the popup closes.
/// </summary>
public sealed class PlayerLevelUpPopupView : BaseWindow
{
    CacheDataController _cacheDataController;
    RewardModel _rewardModel;
    LevelUpQueue _levelNews;

    [Inject]
    void Construct(CacheDataController cacheDataController, RewardModel rewardModel, LevelUpQueue levelNews)
    {
        _cacheDataController = cacheDataController;
        _rewardModel = rewardModel;
        _levelNews = levelNews;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _rewardModel.TryPauseQueue();
    }

    protected override void OnDisabled() => _rewardModel.TryContinueQueue();

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (_levelNews.TakeFirstMessage() is { } level)
            _cacheDataController.AddCacheData(UIConst.PLAYER_LEVEL_UP_CACHE_NAME, level);
    }
}
