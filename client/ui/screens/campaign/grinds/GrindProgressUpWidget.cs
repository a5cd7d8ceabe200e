namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Rewards;

/// <summary>Shows that the player has reached a step on the reward track of an expedition.</summary>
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

    /// <summary>Closes the widget. While it appears, taps are ignored: they were meant for the last screen.</summary>
    public void Hide()
    {
        if (!_currentAnimationComponent.IsAnimationInProcess())
            GameEventMessage.SendBack();
    }
}
