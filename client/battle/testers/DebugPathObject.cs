namespace Korvo.Battle.WorldSpace;

using System.Numerics;
using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Extensions;

/// <summary>
/// Marks a cell of a debug battle with a small mark for each path that crosses it, in a square of three by three.
/// </summary>
public sealed class DebugPathObject : Component
{
    /// <summary>The template of the marks.</summary>
    [Authored("mark")]
    public ContentReference PathObject;

    /// <summary>The marks on this cell. They are reused for the next snapshot.</summary>
    readonly List<SceneObject> _marks = [];
    ResourceTask<Template> _template;

    /// <summary>The number of visible marks.</summary>
    int _objCount;

    protected override void Created() => _template = ResourceManager.Instance.Load<Template>(PathObject).AddTo(Object);

    public void AddPathObject(Color color)
    {
        if (_template.Handle.Result is not { } template)
            return;

        if (_objCount == _marks.Count)
            _marks.Add(template.Instantiate(new(Transform)));
        var mark = _marks[_objCount];
        float size = mark.Transform.LocalScale.X;
        mark.Transform.LocalPosition = GetPosition(_objCount, size);
        mark.AsGroundMark().SetColor("_BaseColor", color);
        mark.SetActive(true);
        _objCount++;
    }

    /// <summary>The position of a mark on the cell. From the tenth on, marks overlap.</summary>
    public static Vector3 GetPosition(int count, float size)
    {
        int column = Math.Min(count / 3, 2);
        int row = count % 3;
        return new((column - 1) * size, 0, (row - 1) * size);
    }

    public void Clear()
    {
        foreach (var mark in _marks)
            mark.SetActive(false);
        _objCount = 0;
    }
}
