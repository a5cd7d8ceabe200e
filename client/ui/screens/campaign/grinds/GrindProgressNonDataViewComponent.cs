/*
 * Shows progress by stretching a bar and moving a pointer along with it. The first UpdateData
 * reads the values from the storage and hands them to the second, which does the work. That one
 * compares the new progress with _oldNormalizedPos: growth is animated, a drop is shown at once.
 */
namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.GrindBattles;
using Korvo.UI.LocalizationCompoponents;

/// <summary>The progress bar towards the next reward of an expedition. Its pointer shows the number of wins.</summary>
public sealed class GrindProgressNonDataViewComponent : Component
{
    const float MoveTime = 0.1f;

    [Authored]
    SceneObject _locked;

    [Authored]
    SceneObject _unlocked;

    [Authored]
    SceneObject _completed;

    [Authored]
    SceneObject _uncompleted;

    [Authored]
    ImageComponent _nextReward;

    [Authored]
    RectTransform _bar;

    [Authored]
    RectTransform _pointer;

    [Authored]
    Vector2 _startPosition;

    [Authored]
    Vector2 _endPosition;

    [Authored("wins")]
    UniversalTextComponent _text;
    /// <summary>
    /// Starts at 1, so that a first value below 1 is shown at once, without animation.
    /// </summary>
    float _oldNormalizedPos = 1;
    Sequence _animationSequence;

    protected override void OnDisabled() => _animationSequence?.Kill();

    public void UpdateData(GrindBattlesStorage storage) =>
        UpdateData(
            storage.IsAllProgressCompleted,
            storage.ProgressLocked,
            storage.NormalizedCurrentProgress,
            storage.WinsCount,
            storage.NextProgressItem?.SmallIcon
        );

    public void UpdateData(
        bool completed,
        bool locked,
        float normalizedCurrentProgress,
        int wins,
        string nextRewardIcon
    )
    {
        _uncompleted.SetActive(!completed);
        _completed.SetActive(completed);
        _locked.SetActive(locked);
        _unlocked.SetActive(!locked);

        // The clamp keeps the pointer between its two end points. From X = 0 to X = 200, a
        // progress of 0.25 puts it at 50.
        var place = Vector2.Lerp(_startPosition, _endPosition, Math.Clamp(normalizedCurrentProgress, 0, 1));
        var scale = _bar.LocalScale;
        scale.X = normalizedCurrentProgress;

        // Finishes the previous move first, so that the new one starts from where that was
        // heading.
        _animationSequence?.Kill(complete: true);
        // If the next step has begun, the bar jumps to its start instead of running backwards.
        if (normalizedCurrentProgress < _oldNormalizedPos)
        {
            _bar.LocalScale = scale;
            _pointer.AnchoredPosition = place;
            WriteWins();
        }
        else
        {
            // An unchanged progress also comes here. The number of wins is written when the
            // pointer arrives.
            _animationSequence = new Sequence()
                .OwnedBy(this)
                .OnComplete(WriteWins)
                .Insert(0, Tween.To(() => _bar.LocalScale, value => _bar.LocalScale = value, scale, MoveTime))
                .Insert(0, _pointer.SlideTo(place, MoveTime));
        }

        // Must follow the comparison above, which needs the previous value.
        _oldNormalizedPos = normalizedCurrentProgress;
        // Without a next reward the last picture stays.
        if (nextRewardIcon != null)
            _nextReward.SetOutput(nextRewardIcon);

        void WriteWins() => _text.SetText($"{wins}");
    }
}
