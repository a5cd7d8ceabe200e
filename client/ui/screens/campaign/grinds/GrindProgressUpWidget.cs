namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Celebrates a step on an expedition's strip of rewards.</summary>
public sealed class GrindProgressUpWidget : AbstractDataView
{
    [Authored("animation")]
    BaseAnimationComponent _currentAnimationComponent;

    [Authored("icon")]
    ImageComponent _progressUpIcon;

    protected override void OnEnabled() => _currentAnimationComponent.PlayShowAnimation();

    protected override void SetOutput(object obj)
    {
        if (obj is GrindProgressUpRewardData { RewardContainer: GrindProgressUpContainer step })
            _progressUpIcon.SetOutput(step.Icon);
    }

    /// <summary>A tap that was meant for the screen before must not sweep it away unseen.</summary>
    public void Hide()
    {
        if (!_currentAnimationComponent.IsAnimationInProcess())
            GameEventMessage.SendBack();
    }
}
