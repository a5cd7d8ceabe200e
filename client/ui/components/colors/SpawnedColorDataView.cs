namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Applies a colour from the data to all elements of a list, including elements that are added later. Subclasses define
/// what is coloured. No template uses them yet.
/// </summary>
[Unused]
public abstract class SpawnedColorDataView : AbstractDataView
{
    [Authored("list")]
    IPrefabSpawner _templateSpawner;

    readonly Dictionary<int, SceneObject> _elements = [];

    /// <summary>Transparent until the data provides a colour.</summary>
    Color _colorData;

    protected abstract void Apply(SceneObject element, Color color);

    protected override void Created()
    {
        _templateSpawner.OnObjectAdded += OnObjectAdded;
        _templateSpawner.OnObjectRemoved += OnObjectRemoved;
        base.Created();
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        _templateSpawner.OnObjectAdded -= OnObjectAdded;
        _templateSpawner.OnObjectRemoved -= OnObjectRemoved;
    }

    void OnObjectAdded(int index, SceneObject element)
    {
        _elements[index] = element;
        Apply(element, _colorData);
    }

    void OnObjectRemoved(int index, SceneObject element) => _elements.Remove(index);

    protected override void SetOutput(object obj)
    {
        if (obj is not Color color)
            return;
        _colorData = color;
        foreach (var element in _elements.Values)
            if (element)
                Apply(element, color);
    }
}
