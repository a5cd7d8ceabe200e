namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Colours one group of labels and prices in each element of a list. A <see cref="ColorSetterComponent"/> in the
/// element defines the groups and their ids.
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
