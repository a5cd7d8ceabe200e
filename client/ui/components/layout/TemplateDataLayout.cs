namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>
/// Arranges the elements of a list in a row, a column or a grid. It reserves places for elements that are still
/// loading.
/// </summary>
public class TemplateDataLayout : Component
{
    [Authored("list"), Optional]
    IPrefabSpawner _spawnerComponent;

    [Authored("cell")]
    Vector2 _elementSize;

    [Authored]
    Vector2 _spacing;

    [Authored("padding")]
    Margins _paddings;

    [Authored("corner")]
    Aligment _aligment;

    [Authored]
    bool _isVertical;

    [Authored]
    bool _controlContainerSize;

    [Authored]
    bool _controlChildSize;

    [Authored]
    bool _gridMode;

    [Unused]
    bool _invertSiblingIndex;
    int _elementsInRowOrColumn = 1;

    /// <summary>If true, a row or column of the grid contains as many elements as fit into the rectangle.</summary>
    [Authored]
    bool _wraps;

    /// <summary>Contains null for each reserved place.</summary>
    protected readonly List<RectTransform> _childObjects = [];
    Vector2 _lastParentSize;
    (Vector2, Margins, Aligment, bool, bool) _lastParameters;

    protected RectTransform Rect => Object.Rect;
    (Vector2, Margins, Aligment, bool, bool) Parameters =>
        (_spacing, _paddings, _aligment, _isVertical, _controlContainerSize);
    int Axis => _isVertical ? 1 : 0;
    bool IsRight => _aligment is Aligment.UpperRight or Aligment.LowerRight;
    bool IsLower => _aligment is Aligment.LowerLeft or Aligment.LowerRight;
    Vector2 Pitch => _elementSize + _spacing;

    /// <summary>Whether there can be several lines. Elements with sizes of their own are always in one line.</summary>
    bool IsGrid => _controlChildSize && _gridMode;
    int ElementsPerLine
    {
        get
        {
            if (!_wraps)
                return _elementsInRowOrColumn;
            const float tolerance = 0.001f; // For rounding errors.
            float length = Rect.Size[Axis] - _paddings.Size[Axis] + _spacing[Axis];
            return Math.Max(1, (int)((length + tolerance) / Pitch[Axis]));
        }
    }

    /// <summary>The index of the row or column that an element is in; 0 if this is no grid.</summary>
    protected int GetLineIndex(int index) => _gridMode ? index / ElementsPerLine : 0;

    protected override void Created()
    {
        if (_spawnerComponent != null)
        {
            _spawnerComponent.OnObjectAdded += OnObjectAdded;
            _spawnerComponent.OnObjectReserved += OnObjectReserved;
            _spawnerComponent.OnObjectRemoved += OnObjectRemoved;
            _spawnerComponent.OnCompleteUpdate += RemoveUnusedPlaces;
        }
        UpdateSize();
        RememberParameters();
    }

    protected override void Frame()
    {
        bool isResized = Rect.Size != _lastParentSize;
        if (isResized && _controlContainerSize)
            EngineConsole.WriteWarning(
                $"The size of \"{Name}\" is controlled by its {GetType().Name}. Disable controlContainerSize to set it yourself."
            );
        if (isResized || Parameters != _lastParameters)
            ApplyUdate();
    }

    // ---- events of the list ----

    void OnObjectReserved(int index)
    {
        _childObjects.Insert(Math.Min(index, _childObjects.Count), null);
        ApplyUdate();
    }

    protected virtual void OnObjectAdded(int index, SceneObject element)
    {
        var rect = element.Rect;
        rect.Pivot = new(0, 1);
        rect.AnchorMax = rect.Pivot;
        rect.AnchorMin = rect.Pivot;

        int previousIndex = _childObjects.IndexOf(rect);
        if (previousIndex >= 0)
            _childObjects[previousIndex] = null; // The element was reused from the pool, and now has another index.
        if (index < _childObjects.Count)
            _childObjects[index] = rect;
        else
            _childObjects.Add(rect);
        if (_controlChildSize)
            rect.SizeDelta = _elementSize;
        if (_invertSiblingIndex)
            InvertDrawOrder();
        ApplyUdate();
    }

    void OnObjectRemoved(int index, SceneObject element)
    {
        if (index < _childObjects.Count)
            _childObjects.RemoveAt(index);
        ApplyUdate();
    }

    /// <summary>
    /// Removes reserved places whose elements will never load, because the list was replaced in the meantime.
    /// </summary>
    void RemoveUnusedPlaces()
    {
        int used = _childObjects.FindLastIndex(child => child != null) + 1;
        if (used == _childObjects.Count)
            return;
        _childObjects.RemoveRange(used, _childObjects.Count - used);
        ApplyUdate();
    }

    void InvertDrawOrder()
    {
        int place = Transform.ChildCount;
        foreach (var child in _childObjects)
            if (child)
                child.SiblingIndex = --place;
    }

    // ---- placing ----

    public virtual void ApplyUdate()
    {
        UpdateSize();
        UpdatePositions();
        RememberParameters();
    }

    void RememberParameters()
    {
        _lastParentSize = Rect.Size;
        _lastParameters = Parameters;
    }

    /// <summary>The length of the row or column, including the paddings.</summary>
    public float GetSize()
    {
        int count = IsGrid ? Math.Min(_childObjects.Count, ElementsPerLine) : _childObjects.Count;
        float length = Math.Max(0, count - 1) * _spacing[Axis];
        for (int i = 0; i < count; i++)
        {
            bool hasOwnSize = !_controlChildSize && _childObjects[i];
            var size = hasOwnSize ? _childObjects[i].Size : _elementSize;
            length += size[Axis];
        }
        return length + _paddings.Size[Axis];
    }

    void UpdateSize()
    {
        if (!_controlContainerSize)
            return;
        Rect.Pivot = new(IsRight ? 1 : 0, IsLower ? 0 : 1);
        Rect.AnchorMax = Rect.Pivot;
        Rect.AnchorMin = Rect.Pivot;

        int lines = IsGrid ? (_childObjects.Count + ElementsPerLine - 1) / ElementsPerLine : 1;
        var size = Pitch * lines - _spacing + _paddings.Size;
        size[Axis] = GetSize();
        Rect.SizeDelta = size;
    }

    void UpdatePositions()
    {
        var usedSize = _elementSize + _paddings.Size;
        usedSize[Axis] = GetSize();
        var start = new Vector2(
            _paddings.Left + (IsRight ? Rect.Width - usedSize.X : 0),
            -_paddings.Top - (IsLower ? Rect.Height - usedSize.Y : 0)
        );

        float along = 0;
        for (int i = 0; i < _childObjects.Count; i++)
        {
            if (_childObjects[i] is not { IsAlive: true } child)
                continue;

            var offset = Vector2.Zero;
            if (_controlChildSize)
            {
                var (line, indexInLine) = _gridMode ? Math.DivRem(i, ElementsPerLine) : (0, i);
                var cell = _isVertical ? new Vector2(line, indexInLine) : new Vector2(indexInLine, line);
                offset = Pitch * cell;
                if (_gridMode && IsRight)
                    offset.X = -offset.X; // Further columns are added on the left.
            }
            else
            {
                if (i > 0)
                    along += _spacing[Axis];
                offset[Axis] = along;
                along += child.Size[Axis];
            }
            child.AnchoredPosition = start + offset with { Y = -offset.Y };
        }
    }
}
