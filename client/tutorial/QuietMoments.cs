namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Rewards;
using Korvo.UI;

/// <summary>
/// Finds the right time for hints that can wait: when the player is in the town and nothing else needs his attention.
/// There is a pause between two hints, so that he is not interrupted all the time.
/// </summary>
public sealed class QuietMoments(
    MainScreenWaiter mainScreenWaiter,
    RewardModel rewardModel,
    SpecialReactiveProperty<TutorialObject> overlay
) : ITickable
{
    /// <summary>A hint appears only after this many seconds without other events.</summary>
    const float MinQuietTime = 1.5f;

    /// <summary>Seconds between two hints, so that the player sees only one during a short visit to the town.</summary>
    const float Pause = 60;

    /// <summary>Seconds after the start of a hint in which nothing else can use the main screen.</summary>
    const float ReservationTime = 1;

    readonly List<Action> _waiting = [];
    double _lastBusyTime = double.MinValue;
    double _lastHintTime = double.MinValue;

    /// <summary>The time at which the last hint ended; MaxValue while the hint is still shown.</summary>
    double _hintEndTime = double.MinValue;

    bool IsQuiet =>
        mainScreenWaiter.IsMainScreenFree
        && rewardModel.CurrentReward == null
        && !DialogWindow.IsAnyShowed
        && overlay.Value.OrNull() is not { IsPointing: true };

    /// <summary>Whether a hint has started just now.</summary>
    public bool IsGiven => Clock.UnscaledTime < _lastHintTime + ReservationTime;

    public void Wait(Action onMoment) => _waiting.Add(onMoment);

    public void RemoveHint(Action onMoment) => _waiting.Remove(onMoment);

    public void Tick()
    {
        double now = Clock.UnscaledTime;
        bool isQuiet = IsQuiet;

        bool isHintShown = _hintEndTime == double.MaxValue;
        if (isHintShown && isQuiet)
            _hintEndTime = now; // The hint has ended, because nothing needs the player's attention any more.

        // The quiet time before a hint starts when the hint begins to wait, at the earliest.
        if (_waiting.Count == 0 || !isQuiet)
            _lastBusyTime = now;
        else if (now >= _lastBusyTime + MinQuietTime && now >= _hintEndTime + Pause)
            StartNextHint();
    }

    void StartNextHint()
    {
        var next = _waiting[0];
        _waiting.RemoveAt(0);
        _lastHintTime = Clock.UnscaledTime;
        _hintEndTime = double.MaxValue;
        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.QuietMoment,
            turn =>
            {
                Clock.After(ReservationTime, turn.Free, unscaled: true);
                next();
            },
            isNeedAutoRemove: true
        );
    }
}
