namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A shadow along the top of the city, which makes the bars there readable. On the screen of a building, it is hidden,
/// because the city is dark there anyway.
/// </summary>
public sealed class CityVignetteScreenView : BaseWindow
{
    const float FadeTime = 0.2f;

    [Authored("vignette")]
    CanvasGroup _topVignetteGroup;

    bool _isVignetteActive = true;
    Tween _fade;

    protected override void OnEnterNodeMessageReceive(EnterNodeMessage message)
    {
        base.OnEnterNodeMessageReceive(message);
        bool isWanted = message.Node.Name != BaseBuildingScreenView.NodeName;
        bool isAlreadyShown = isWanted && _isVignetteActive;
        if (!message.IsScreenNode || isAlreadyShown)
            return;

        // If the vignette is already hidden, this has no visible effect.
        _isVignetteActive = isWanted;
        _fade?.Kill();
        _fade = _topVignetteGroup.FadeTo(_isVignetteActive ? 1 : 0, FadeTime, Ease.Linear);
    }

    protected override void Destroyed()
    {
        _fade?.Kill();
        base.Destroyed();
    }
}
