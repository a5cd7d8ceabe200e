/*
 * Fades one image in or out through a shared CoverFade, so a new Show or Hide replaces the fade in
 * progress.
 */
namespace Korvo.UI;

using Korvo.Core;
using Korvo.Engine;

/// <summary>Fades the whole screen to a single colour, and back.</summary>
public sealed class Fader : InstantiationNotifier<Fader>, ISceneTransitionEffect
{
    [Authored("image")]
    Graphic _image;
    readonly CoverFade _fade;

    public Fader() => _fade = new(this);

    protected override void Started() => Hide(duration: 0, complete: null);

    public void Show(float duration, Action complete)
    {
        _image.RaycastTarget = true;
        _image.Object.SetActive(true);
        _fade.Start(_image.FadeTo(1, duration), complete);
    }

    public void Hide(float duration, Action complete)
    {
        _image.RaycastTarget = false;
        // The image is switched off before complete runs, so complete can call Show without its
        // image being disabled afterwards.
        _fade.Start(_image.FadeTo(0, duration).OnComplete(() => _image.Object.SetActive(false)), complete);
    }
}
