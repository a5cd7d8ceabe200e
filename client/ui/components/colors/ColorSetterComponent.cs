namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Defines groups of labels and prices that are coloured together. Each group has an id.</summary>
[Unused]
public sealed class ColorSetterComponent : Component
{
    [Authored("groups")]
    ColorSetterData[] _data = [];

    public void SetColor(string id, Color color)
    {
        foreach (var group in _data)
            if (group.Id == id)
                group.SetColors(color);
    }
}

/// <summary>Labels and prices that are coloured together.</summary>
[Unused]
public sealed class ColorSetterData
{
    public string Id;
    ResourceColorDataView[] _resourceColors = [];
    Label[] _texts = [];

    public void SetColors(Color color)
    {
        foreach (var price in _resourceColors)
            price.ChangeSourceColor(color);
        foreach (var label in _texts)
            label.Color = color;
    }
}
