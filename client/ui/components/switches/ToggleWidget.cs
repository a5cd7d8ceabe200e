namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Shows one object while something is selected, and another one otherwise.</summary>
[Unused]
public sealed class ToggleWidget : Component
{
    [Authored("normal")]
    SceneObject _normalObj;

    [Authored("selected")]
    SceneObject _selectedObj;

    public void SelectedChange(bool isSelected)
    {
        _normalObj.SetActive(!isSelected);
        _selectedObj.SetActive(isSelected);
    }
}
