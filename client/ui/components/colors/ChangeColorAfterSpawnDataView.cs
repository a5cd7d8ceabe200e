namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Sets the colour of the affordable prices in a list.</summary>
[Unused]
public sealed class ChangeColorAfterSpawnDataView : SpawnedColorDataView
{
    protected override void Apply(SceneObject element, Color color) =>
        element.GetComponentInChildren<ResourceColorDataView>()?.ChangeSourceColor(color);
}
