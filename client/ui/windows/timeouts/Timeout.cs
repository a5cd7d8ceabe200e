namespace Korvo.UI;

using System.Globalization;
using Korvo.Const;
using Korvo.Engine;

/// <summary>Until when one kind of question is not asked again. It outlives the program.</summary>
sealed class Timeout(TimeoutType type)
{
    readonly string _key = "TIMEOUTS_" + type;
    DateTime? _endDate;

    static DateTime Now => Clock.Source.GetLocalNow().DateTime;

    public void Start(long seconds)
    {
        _endDate = Now.AddSeconds(seconds);
        Prefs.Set(_key, _endDate.Value.ToString(CultureInfo.InvariantCulture));
        Prefs.Flush(); // the player has asked for silence, and would be annoyed to be asked again even after a crash
    }

    /// <summary>
    /// Whether the player may be asked again; also true if the pause was never started, or nobody can read when it
    /// ends.
    /// </summary>
    public bool IsEnded()
    {
        if (_endDate == null && DateTime.TryParse(Prefs.GetString(_key), CultureInfo.InvariantCulture, out var stored))
            _endDate = stored;
        return _endDate == null || Now > _endDate;
    }
}
