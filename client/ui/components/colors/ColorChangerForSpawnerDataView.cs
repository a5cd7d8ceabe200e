namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Colours a part of each element in a list. A <see cref="ColorSetterComponent"/> in the element defines which part
/// belongs to the id.
/// </summary>
[Unused]
public sealed class ColorChangerForSpawnerDataView : SpawnedColorDataView
{
    [Authored("id")]
    string _setterId;

    protected override void Apply(SceneObject element, Color color)
    {
        foreach (var setter in element.GetComponentsInChildren<ColorSetterComponent>())
            setter.SetColor(_setterId, color);
    }
}
