namespace Korvo.UI;

using Korvo.Const;
using Korvo.Engine;
using Korvo.Game.Rewards;
using static Korvo.Const.UIEvents.UIEventsName;

/// <summary>Celebrates the oldest level of the player that has not been shown yet. Other rewards wait meanwhile.</summary>
public sealed class PlayerLevelUpPopupView : BaseWindow
{
    CacheDataController _cacheDataController;
    RewardModel _rewardModel;

    [Inject]
    void Construct(CacheDataController cacheDataController, RewardModel rewardModel) =>
        (_cacheDataController, _rewardModel) = (cacheDataController, rewardModel);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _rewardModel.TryPauseQueue();
    }

    protected override void OnDisabled() => _rewardModel.TryContinueQueue();

    protected override void ShowAnimationStart()
    {
        base.ShowAnimationStart();
        if (GameEventBuffer.TakeFirst(PLAYER_LEVEL_UP) is { } news) _cacheDataController.AddCacheData(UIConst.PLAYER_LEVEL_UP_CACHE_NAME, news.Data);
    }
}
