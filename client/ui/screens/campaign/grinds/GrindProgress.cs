namespace Korvo.UI;

using Korvo.Engine;
using Korvo.GrindBattles;

/// <summary>The reward track of an expedition. It scrolls to the step that the player has reached.</summary>
public sealed class GrindProgress : Component
{
    const float HalfMarkerWidth = 26;
    const float BarEndShift = -15;
    const float LastStepWidth = 10;
    const float StepsSeen = 5.7f;
    const float HoldTime = 0.5f;
    const int StepsBehind = 3;

    /// <summary>The width of a step, in reference units.</summary>
    int _scrollShift = 210;

    /// <summary>The X position of the first step.</summary>
    int _startShift = 134;

    int _progressBarStart = 30;

    /// <summary>The filled part begins 30 units from the left, and ends 10 before the middle of the marker.</summary>
    int _bodySpecialShift = -40;

    [Authored("scroll")]
    ScrollView _scrollRect;

    [Authored("bar")]
    RectTransform _progressBar;

    [Authored("body")]
    RectTransform _progressBarBody;

    [Authored("marker")]
    RectTransform _currentProgressPosition;
    GrindBattlesStorage _grindBattlesStorage;

    [Inject]
    void Construct(GrindBattlesStorage grindBattlesStorage) => _grindBattlesStorage = grindBattlesStorage;

    protected override void OnEnabled()
    {
        var steps = _grindBattlesStorage.ProgressItems;
        int completed = steps.Count(step => step.Status == ItemGrindBattleProgress.ProgressStatus.Completed);

        // Progress is shown from the middle of the last completed step to the middle of the next one.
        float middleOfLastCompleted = (completed - 0.5f) * _scrollShift + _startShift;
        float distanceToNext = _grindBattlesStorage.IsAllProgressCompleted ? LastStepWidth : _scrollShift;
        float progress = Math.Clamp(_grindBattlesStorage.NormalizedCurrentProgress, 0, 1);
        float reached = middleOfLastCompleted + distanceToNext * progress;

        // The marker is centred on the reached position, and covers the end of the filled part.
        float filledWidth = reached + _bodySpecialShift;
        float markerLeft = reached - HalfMarkerWidth;
        float barWidth = _progressBarStart + steps.Count * _scrollShift + BarEndShift;
        _progressBarBody.SizeDelta = _progressBarBody.SizeDelta with { X = filledWidth };
        _currentProgressPosition.AnchoredPosition = _currentProgressPosition.AnchoredPosition with { X = markerLeft };
        _progressBar.SizeDelta = _progressBar.SizeDelta with { X = barWidth };

        _scrollRect.AcceptsInput = false;
        _scrollRect.StopMovement();
        float hiddenSteps = completed < StepsBehind ? 0 : Math.Min(completed - StepsBehind, steps.Count - StepsSeen);
        float contentX = -hiddenSteps * _scrollShift;
        _scrollRect.Content.AnchoredPosition = _scrollRect.Content.AnchoredPosition with { X = contentX };
    }

    /// <summary>Allows the player to scroll after a short time, so that he sees his current step first.</summary>
    public void UpdateScrollPosition() => Clock.After(HoldTime, () => _scrollRect.AcceptsInput = true, this);
}
