namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Fades the whole window to one colour and back.</summary>
public sealed class Fader : InstantiationNotifier<Fader>, ISceneTransitionEffect
{
    [Authored("image")] Graphic _image;
    Tween _fade;

    protected override void Started() => Hide(0, null);

    public void Show(float duration, Action complete)
    {
        _image.RaycastTarget = true;
        _image.Object.SetActive(true);
        Fade(1, duration, complete);
    }

    public void Hide(float duration, Action complete)
    {
        _image.RaycastTarget = false;
        Fade(0, duration, () =>
        {
            complete?.Invoke();
            _image.Object.SetActive(false);
        });
    }

    // Only the last wish counts: the end of a fade out must not switch off what is shown again.
    void Fade(float alpha, float duration, Action complete)
    {
        _fade?.Kill();
        _fade = _image.FadeTo(alpha, duration).Unscaled().OnComplete(complete);
    }
}
