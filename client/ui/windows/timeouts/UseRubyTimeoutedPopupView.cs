namespace Korvo.UI;

using System.Globalization;
using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Asks before rubies are spent. Rewards wait meanwhile.</summary>
public sealed class UseRubyTimeoutedPopupView : TimeoutedPopup
{
    [Authored]
    Label _text;
    RewardModel _rewardModel;

    [Inject]
    void Construct(RewardModel rewardModel) => _rewardModel = rewardModel;

    protected override void OnEnabled()
    {
        _rewardModel.TryPauseQueue();
        base.OnEnabled();
        if (_data is RubyWarningTimeoutedData ruby)
            _text.Text = ruby.Price.ToString(CultureInfo.InvariantCulture);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _rewardModel.TryContinueQueue();
    }
}
