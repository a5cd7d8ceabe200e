namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Craft;
using Korvo.Game.Rewards;

/// <summary>Shows the offer of a better result until it is declined or its time is over.</summary>
public sealed class CraftOfferWidget : Component
{
    [Authored("result")] RectTransform _craftAcceptedTransform;

    RewardModel _rewardModel;
    OfferItem _currentOffer;
    IDisposable _timer;
    bool _isCanForceClose;

    [Inject] void Construct(RewardModel rewardModel) => _rewardModel = rewardModel;

    public bool IsCanCloseWidget => _isCanForceClose || _currentOffer is not { IsClosed: false, SecondsToEnd: > 0 };

    public void ShowWidget()
    {
        HideWidget();
        (_isCanForceClose, _currentOffer) = (false, (_rewardModel.CurrentReward as CraftOfferRewardData)?.OfferItem);
        if (_currentOffer is { SecondsToEnd: > 0 and var seconds }) _timer = Clock.After(seconds + 1, DeclineOffer, this, unscaled: true);
    }

    public void HideWidget() => _timer?.Dispose();

    public void DeclineOffer()
    {
        _isCanForceClose = true;
        GameEventMessage.SendBack(Object);
    }

    public RectTransform GetFlyingItemsTransform() => _craftAcceptedTransform;
}
