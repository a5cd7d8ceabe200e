namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>Pulses in the place of a building that is still being downloaded.</summary>
public sealed class GhostHouseView : CityHouseView
{
    protected override void Created()
    {
        base.Created();
        var outline = Object.GetDownFirst<Renderer>().Material;
        Tween.Over(1, part => outline.SetFloat("_Alpha", 1 - part), Ease.Linear).Loop(yoyo: true).OwnedBy(this);
    }
}
