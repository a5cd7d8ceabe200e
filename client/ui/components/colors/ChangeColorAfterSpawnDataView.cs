namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Says which colour the prices in a list have while they can be paid.</summary>
[Unused]
public sealed class ChangeColorAfterSpawnDataView : SpawnedColorDataView
{
    protected override void Apply(SceneObject element, Color color) =>
        element.GetDownFirst<ResourceColorDataView>()?.ChangeSourceColor(color);
}
