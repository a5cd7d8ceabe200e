namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// The fading of something that covers the game. Only the last wish counts, so that the end of a fade out cannot switch
/// off what is shown again; but whoever waits for an earlier one is not left waiting.
/// </summary>
sealed class CoverFade(Component cover)
{
    Tween _fade;
    Action _done;

    public void Start(Tween fade, Action done)
    {
        Stop();
        _fade = fade.Unscaled().OnComplete(Finish);
        _done = done;
    }

    public void Stop()
    {
        _fade?.Kill();
        if (_done != null)
            Clock.Next(_done, cover);
        _done = null;
    }

    void Finish()
    {
        var done = _done;
        _fade = null;
        _done = null;
        done?.Invoke();
    }
}
