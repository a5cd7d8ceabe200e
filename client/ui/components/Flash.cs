namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Plays a short burst each time the object is enabled: the image grows, turns and fades out.</summary>
public sealed class Flash : Component
{
    float _seconds = 0.6f;
    float _degrees = 40;

    protected override void OnEnabled()
    {
        Tween.KillAll(this);
        SetProgress(0);
        Tween.Animate(_seconds, SetProgress, Ease.OutCubic).OwnedBy(this);
    }

    void SetProgress(float progress)
    {
        Transform.LocalScale = new(0.2f + 0.8f * progress);
        Transform.LocalEuler = new(0, 0, _degrees * progress);
        GetComponent<Graphic>().RenderAlpha = 1 - MathF.Pow(progress, 6);
    }
}
