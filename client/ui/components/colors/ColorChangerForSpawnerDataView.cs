namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Colours those parts of a list's elements that their <see cref="ColorSetterComponent"/>s know under an id.
/// </summary>
[Unused]
public sealed class ColorChangerForSpawnerDataView : SpawnedColorDataView
{
    [Authored("id")]
    string _setterId;

    protected override void Apply(SceneObject element, Color color)
    {
        foreach (var setter in element.GetDown<ColorSetterComponent>())
            setter.SetColor(_setterId, color);
    }
}
