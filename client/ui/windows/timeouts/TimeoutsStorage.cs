namespace Korvo.UI;

using Korvo.Const;

/// <summary>Stores which questions the player does not want to be asked again for a while.</summary>
public sealed class TimeoutsStorage
{
    readonly Dictionary<TimeoutType, Timeout> _timeouts = [];

    Timeout GetTimeout(TimeoutType key)
    {
        if (!_timeouts.TryGetValue(key, out var timeout))
        {
            timeout = new(key);
            _timeouts.Add(key, timeout);
        }
        return timeout;
    }

    /// <param name="timeoutTime">Seconds from now.</param>
    public void Start(TimeoutType key, long timeoutTime) => GetTimeout(key).Start(timeoutTime);

    public bool IsEnded(TimeoutType key) => GetTimeout(key).IsEnded();

    public void Reset(TimeoutType key) => Start(key, 0);

    public void ResetAll()
    {
        foreach (var type in Enum.GetValues<TimeoutType>())
            Reset(type);
    }
}
