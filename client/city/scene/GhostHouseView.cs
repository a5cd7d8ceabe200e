namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>A pulsing placeholder for a building whose model is still being downloaded.</summary>
public sealed class GhostHouseView : CityHouseView
{
    const float MaxAlpha = 0.75f;
    const float MinAlpha = 0.2f;

    protected override void Created()
    {
        base.Created();
        var glass = Object.GetComponentInChildren<Renderer>().Material;
        Tween
            .Animate(1, part => glass.SetFloat("_Alpha", float.Lerp(MaxAlpha, MinAlpha, part)), Ease.Linear)
            .Loop(yoyo: true)
            .OwnedBy(this);
    }
}
