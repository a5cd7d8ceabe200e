namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Lets a picture burst once each time that it is switched on: it grows, turns and fades away.</summary>
public sealed class Flash : Component
{
    float _seconds = 0.6f;
    float _degrees = 40;

    protected override void OnEnabled()
    {
        Tween.KillAll(this);
        Show(0);
        Tween.Over(_seconds, Show, Ease.OutCubic).OwnedBy(this);
    }

    void Show(float part)
    {
        Transform.LocalScale = new(0.2f + 0.8f * part);
        Transform.LocalEuler = new(0, 0, _degrees * part);
        Get<Graphic>().RenderAlpha = 1 - MathF.Pow(part, 6);
    }
}
