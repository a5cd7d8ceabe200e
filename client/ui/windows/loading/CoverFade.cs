namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Fades something that covers the game, such as the loading screen. A new fade stops the current one, so that the end
/// of a fade-out cannot disable a cover that is shown again. The callback of the stopped fade is still called.
/// </summary>
sealed class CoverFade(Component cover)
{
    Tween _fade;
    Action _done;

    public void Start(Tween fade, Action done)
    {
        Stop();
        _fade = fade.Unscaled().OnComplete(Finish); // Runs after the callbacks that the tween already has.
        _done = done;
    }

    public void Stop()
    {
        _fade?.Kill();
        if (_done != null)
            Clock.NextFrame(_done, cover); // The caller of the stopped fade still waits for its end.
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
