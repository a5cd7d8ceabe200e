namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Game.Craft;

/// <summary>Makes the check mark of a craft pulse when the player sees it for the first time.</summary>
public sealed class CraftCheckMarkAnimationDataView : AbstractDataView
{
    const int Pulses = 4;
    const float PulsePeriod = 1.8f;
    const float Beat = 0.2f;
    const float MaxDelay = 0.5f;

    static readonly HashSet<string> _viewStatus = [];

    [Authored("mark")]
    RectTransform _checkmarkTransform;

    /// <summary>
    /// If true, the mark is for a chain craft that has stopped halfway. Otherwise, it is for a finished craft.
    /// </summary>
    [Authored("atStop")]
    bool _handleInterrupt;
    Sequence _animationSequence;

    protected override void SetOutput(object obj)
    {
        if (obj is not CraftSlot slot || _animationSequence != null)
            return;
        bool hasCheckMark = _handleInterrupt ? slot.IsInterrupted : slot.IsCanTakeResult;
        if (!hasCheckMark)
            return;
        bool isSeenForTheFirstTime = _viewStatus.Add(slot.CraftUid);
        if (!isSeenForTheFirstTime)
            return;

        _animationSequence = new Sequence().OwnedBy(this).OnEnd(() => _animationSequence = null);
        float delay = MaxDelay * GameRandom.Source.NextSingle();
        for (int i = 0; i < Pulses; i++)
        {
            float start = delay + PulsePeriod * i;
            _animationSequence
                .Insert(start, _checkmarkTransform.ScaleTo(0.9f, Beat, Ease.OutSine))
                .Insert(start + Beat, _checkmarkTransform.ScaleTo(1, Beat, Ease.InSine))
                .Insert(start + 2 * Beat, _checkmarkTransform.ScaleTo(1.25f, Beat, Ease.OutSine))
                .Insert(start + 3 * Beat, _checkmarkTransform.ScaleTo(1, Beat, Ease.InSine));
        }
    }

    protected override void OnDisabled()
    {
        _animationSequence?.Kill();
        _checkmarkTransform.OrNull()?.LocalScale = Vector3.One;
    }
}
