/*
 * Switches its own object and a text on and off, and turns the spinner in each frame it runs.
 * Show, ShowWithoutText, Hide and HideOnlyText go through Set, which also cancels a pending
 * ShowDelayed, so the latest call wins.
 */
namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows a spinner during sign-in, and a text with it if that takes long.</summary>
public sealed class LoginWaiterSpinner : Component
{
    [Authored]
    Transform _spinnerTransform;

    [Authored]
    SceneObject _text;

    [Authored]
    SceneObject _spinner;

    [Authored]
    float _spinnerSpeed;
    IDisposable _timerDisposable;

    protected override void Frame() => _spinnerTransform.Rotate(new(0, 0, _spinnerSpeed * Clock.Delta));

    public void Show() => Set(isShown: true, hasText: true);

    public void ShowWithoutText() => Set(isShown: true, hasText: false);

    public void Hide() => Set(isShown: false, hasText: null);

    public void HideOnlyText() => Set(isShown: null, hasText: false);

    public void ShowDelayed(float secs, Action action)
    {
        // A new request replaces the pending one, whose action is then not called.
        _timerDisposable?.Dispose();
        _timerDisposable = Clock.After(
            secs,
            () =>
            {
                Show();
                action?.Invoke();
            },
            this,
            unscaled: true
        );
    }

    /// <summary>Null changes nothing.</summary>
    void Set(bool? isShown, bool? hasText)
    {
        _timerDisposable?.Dispose();
        if (hasText != null)
            _text.SetActive(hasText.Value);
        if (isShown != null)
            Object.SetActive(isShown.Value);
    }

    /// <summary>
    /// Bypasses Set, so the text stays as it is and a pending ShowDelayed still fires.
    /// </summary>
    public void ShowOnlySpinner() => _spinner.SetActive(true);

    public void HideOnlySpinner() => _spinner.SetActive(false);
}
