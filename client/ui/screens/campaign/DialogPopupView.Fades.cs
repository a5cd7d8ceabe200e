namespace Korvo.UI.Windows;

using Korvo.Engine;
using Korvo.Game.DTO;

// A dialogue can begin and end in the dark.
public sealed partial class DialogPopupView
{
    const float DarkTime = 0.8f;
    const float FadeInTime = 1.5f;
    const float FadeOutTime = 1;

    [Authored("blackout")]
    Graphic _fade;

    /// <summary>The content of the window, without its background and the blackout.</summary>
    [Authored("scene")]
    SceneObject _content;

    Sequence _fadeSequence;

    /// <summary>Whether the window must still fade out before it closes.</summary>
    bool _isNeedFadeOut;
    bool _isFadeOutInProgress;

    void PrepareFades(DialogDTO dialog)
    {
        _fade.Object.SetActive(false);
        _content.SetActive(true);
        _nextDialogButton.Interactable = true;
        _isNeedFadeOut = dialog?.IsNeedFadeOut == true;
        if (dialog?.IsNeedFadeIn == true)
            FadeIn();
    }

    /// <summary>Stops the fade, because it would close another window when it ends.</summary>
    void StopFading()
    {
        _fadeSequence?.Kill();
        _isFadeOutInProgress = false;
    }

    void FadeIn()
    {
        _nextDialogButton.Interactable = false;
        StartFade(Color.Black)
            .AppendDelay(DarkTime)
            .Append(_fade.FadeTo(0, FadeInTime))
            .AppendCallback(() =>
            {
                _fade.Object.SetActive(false);
                _nextDialogButton.Interactable = true;
            });
    }

    void FadeOut()
    {
        _isFadeOutInProgress = true;
        StartFade(new(0, 0, 0, 0))
            .Append(_fade.FadeTo(1, FadeOutTime))
            .AppendCallback(() =>
            {
                _content.SetActive(false);
                _backgroundImage.Object.SetActive(false); // until PrepareShow
            })
            .Append(_fade.FadeTo(0, FadeOutTime))
            .AppendCallback(() =>
            {
                _isNeedFadeOut = false;
                _isFadeOutInProgress = false;
                GameEventMessage.SendBack();
            });
    }

    Sequence StartFade(Color from)
    {
        _fadeSequence?.Kill();
        _fade.Object.SetActive(true);
        _fade.Color = from;
        _fadeSequence = new Sequence().Unscaled().OwnedBy(this);
        return _fadeSequence;
    }
}
