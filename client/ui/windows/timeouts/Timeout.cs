namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;

/// <summary>The time until which one type of question is not asked again. It is saved on this device.</summary>
sealed class Timeout(TimeoutType type)
{
    readonly string _key = "TIMEOUTS_" + type;
    DateTime? _endDate;

    static DateTime Now => Clock.WallClock.GetLocalNow().DateTime;

    public void Start(long seconds)
    {
        _endDate = Now.AddSeconds(seconds);
        Prefs.Set(_key, _endDate.Value.ToString(CultureInfo.InvariantCulture));
        Prefs.Flush(); // saved at once, so that the player is not asked again even after a crash
    }

    /// <summary>
    /// Whether the player can be asked again. Also true if no time was saved, or if it cannot be read.
    /// </summary>
    public bool IsEnded()
    {
        if (_endDate == null && DateTime.TryParse(Prefs.GetString(_key), CultureInfo.InvariantCulture, out var stored))
            _endDate = stored;
        return _endDate == null || Now > _endDate;
    }
}
