namespace Korvo.Tutorial;

using Korvo.Core;
using Korvo.Engine;
using Korvo.Game.Rewards;
using Korvo.UI;

/// <summary>
/// Finds the time for a word that can wait: the player is in the town, nothing is open, about to open or being taught.
/// Whoever waits has his moment in turn, some time after the last one has ended, so that nobody is talked to all the time.
/// </summary>
public sealed class QuietMoments(
    MainScreenWaiter mainScreenWaiter,
    RewardModel rewardModel,
    SpecialReactiveProperty<TutorialObject> overlay
) : ITickable
{
    /// <summary>Seconds without anything before a moment.</summary>
    const float Quiet = 1.5f;

    /// <summary>Seconds that the player has for himself. Whoever comes home for a minute is spoken to once.</summary>
    const float Pause = 60;

    /// <summary>Seconds for which nobody else gets the main screen.</summary>
    const float Hold = 1;

    readonly List<Action> _waiting = [];
    double _busyUntil = double.MinValue;
    double _lastMoment = double.MinValue;

    /// <summary>Since then nobody has had the player's attention; endless while somebody has it.</summary>
    double _aloneSince = double.MinValue;

    bool IsQuiet =>
        mainScreenWaiter.IsMainScreenFree
        && rewardModel.CurrentReward == null
        && !DialogWindow.IsAnyShowed
        && overlay.Value.OrNull() is not { IsPointing: true };

    /// <summary>Somebody has his moment just now.</summary>
    public bool IsGiven => Clock.UnscaledTime < _lastMoment + Hold;

    public void Wait(Action onMoment) => _waiting.Add(onMoment);

    public void Leave(Action onMoment) => _waiting.Remove(onMoment);

    public void Tick()
    {
        double now = Clock.UnscaledTime;
        bool isQuiet = IsQuiet;
        if (isQuiet)
            _aloneSince = Math.Min(_aloneSince, now);
        if (_waiting.Count == 0 || !isQuiet)
            _busyUntil = now;
        else if (now >= _busyUntil + Quiet && now >= _aloneSince + Pause)
            GiveMoment();
    }

    void GiveMoment()
    {
        var next = _waiting[0];
        _waiting.RemoveAt(0);
        _lastMoment = Clock.UnscaledTime;
        _aloneSince = double.MaxValue;
        mainScreenWaiter.AddWaitElement(
            MainScreenOrder.QuietMoment,
            turn =>
            {
                Clock.After(Hold, turn.Free, unscaled: true);
                next();
            },
            isNeedAutoRemove: true
        );
    }
}
