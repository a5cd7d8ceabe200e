namespace Korvo.UI;

using Korvo.Game.DTO;

/// <summary>
/// Remembers which advice the player has not read yet. Advice that he has closed too early is shown a second time, but not
/// a third time.
/// </summary>
sealed class UnreadAdvice
{
    readonly HashSet<DialogDTO> _unread = [];
    readonly HashSet<DialogDTO> _repeated = [];

    public void Add(DialogDTO advice) => _unread.Add(advice);

    /// <summary>Called when any dialogue has been closed. Returns whether it must be shown again.</summary>
    public bool Close(DialogDTO dialog, bool isTooEarly)
    {
        if (isTooEarly && _unread.Contains(dialog) && _repeated.Add(dialog))
            return true;

        _unread.Remove(dialog);
        return false;
    }
}
