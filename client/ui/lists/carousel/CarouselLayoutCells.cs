namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Base class of the layouts that consist of cells. A "line" is a row in a list that scrolls vertically, and a column
/// in one that scrolls horizontally.
/// </summary>
public abstract partial class CarouselLayoutCells : CarouselLayoutAbstract
{
    [Authored("cell")]
    Vector2 _elementSize;

    /// <summary>If true, a cell is as wide, or as high, as the view without the paddings.</summary>
    [Authored]
    bool _stretchWidth,
        _stretchHeight;
    GridType _gridType = GridType.ColumnsBySize;
    int _columnCount;
    int _rowCount;

    [Authored("padding")]
    protected Margins _paddings;

    protected Vector2 _realElementSize;
    protected int _elementsCount;
    protected int _dummyCount;

    /// <summary>The elements by their index.</summary>
    protected readonly Dictionary<int, RectTransform> _childrens = [];

    /// <summary>The placeholders by the index of their cell. Nothing needs them yet.</summary>
    readonly Dictionary<int, RectTransform> _dummies = [];
    GridType _lastGridType;
    Vector2 _lastViewSize;
    bool _isInited;

    [Authored("columns")]
    int FixedColumns
    {
        set
        {
            _gridType = GridType.ColumnsByConstant;
            _columnCount = value;
        }
    }

    [Authored("rows")]
    int FixedRows
    {
        set
        {
            _gridType = GridType.RowsByConstant;
            _rowCount = value;
        }
    }

    public override bool IsVertical => _gridType is GridType.ColumnsByConstant or GridType.ColumnsBySize;

    /// <summary>The axis along which the list scrolls: 0 is x, 1 is y.</summary>
    protected int Axis => IsVertical ? 1 : 0;
    protected float ViewLength => _viewportTransform.Size[Axis];
    protected float ContentLength => _rect.Size[Axis];
    protected Vector2 Pitch => _realElementSize + _spacing;
    protected int CellsInLine => GetElementsCount(1 - Axis, strictCompliance: true);
    protected int LinesInView => GetElementsCount(Axis, strictCompliance: false);

    /// <summary>How many cells there are along an axis: the number from the template, or as many as the view shows.</summary>
    /// <param name="strictCompliance">If false, a partly visible cell is included.</param>
    int GetElementsCount(int axis, bool strictCompliance)
    {
        if (axis == 0 && _gridType == GridType.ColumnsByConstant)
            return _columnCount;
        if (axis == 1 && _gridType == GridType.RowsByConstant)
            return _rowCount;
        return Math.Max(
            0,
            Placeholders.CountFitting(
                _viewportTransform.Size[axis],
                _realElementSize[axis],
                _spacing[axis],
                _paddings.Size[axis],
                strictCompliance
            )
        );
    }

    // ---- the content ----

    protected override void Created() => Init();

    /// <summary>
    /// Called by Created and by <see cref="SetApproximateContentSize"/>, because either can come first.
    /// </summary>
    void Init()
    {
        if (_isInited)
            return;
        _isInited = true;
        base.Created();
        _lastGridType = _gridType;
        _lastViewSize = _viewportTransform.Size;
        UpdateContentAnchors();
        SetContentLength(_paddings.Size[Axis]);
        UpdateElementSize();
    }

    protected override void Frame()
    {
        base.Frame();
        if (_gridType == _lastGridType && _viewportTransform.Size == _lastViewSize)
            return;
        if (_gridType != _lastGridType)
            UpdateContentAnchors();
        _lastGridType = _gridType;
        _lastViewSize = _viewportTransform.Size;
        UpdateElementSize();
        UpdateContentSize();
        Rearrange();
    }

    protected override void OnAligmentChanged()
    {
        base.OnAligmentChanged();
        Rearrange();
    }

    protected void Rearrange()
    {
        UpdateAllChildrenPositions();
        RaiseVisibilityMayChanged();
    }

    protected abstract void UpdateContentSize();
    protected abstract void UpdateAllChildrenPositions();

    void UpdateContentAnchors()
    {
        _rect.Pivot = new(0, 1);
        _rect.AnchorMin = IsVertical ? Vector2.UnitY : Vector2.Zero;
        _rect.AnchorMax = IsVertical ? Vector2.One : Vector2.UnitY;
        _rect.AnchoredPosition = default;
        // Across the scrolling direction, the content is as large as the view.
        _rect.SizeDelta = IsVertical ? _rect.SizeDelta with { X = 0 } : _rect.SizeDelta with { Y = 0 };
    }

    void UpdateElementSize()
    {
        var room = _viewportTransform.Size - _paddings.Size;
        _realElementSize = new(_stretchWidth ? room.X : _elementSize.X, _stretchHeight ? room.Y : _elementSize.Y);
    }

    protected void SetContentLength(float length) =>
        _rect.SizeDelta = IsVertical ? _rect.SizeDelta with { Y = length } : _rect.SizeDelta with { X = length };

    public override void SetApproximateContentSize(int elementsCount)
    {
        Init();
        _elementsCount = elementsCount;
        UpdateContentSize();
    }

    public override bool IsNeedAnimateScroll() => ContentLength > ViewLength;

    /// <summary>The distance from the start of the content to the start of the view.</summary>
    protected float GetCorrectScrollValue(Vector2 scroll)
    {
        // The normalised position counts from the left and from below.
        bool startsAtZero = IsVertical
            ? _aligment is Aligment.LowerLeft or Aligment.LowerRight
            : _aligment is Aligment.UpperLeft or Aligment.LowerLeft;
        float fraction = startsAtZero ? scroll[Axis] : 1 - scroll[Axis];
        return (ContentLength - ViewLength) * fraction;
    }

    // ---- cells ----

    public override RectTransform Get(int elementIndex) => _childrens.GetValueOrDefault(elementIndex);

    public override void RemoveAt(int elementIndex) => _childrens.Remove(elementIndex);

    protected (int Row, int Column) GetGridPosition(int index)
    {
        var (line, place) = Math.DivRem(index, Math.Max(1, CellsInLine));
        return IsVertical ? (line, place) : (place, line);
    }

    protected void PutIntoCell(RectTransform obj, (int Row, int Column) gridPosition)
    {
        Corner.ChangeChildrenPivot(obj);
        obj.SizeDelta = _realElementSize;
        obj.AnchoredPosition = Corner.GetAnchoredPosition(gridPosition, Pitch, _paddings);
    }

    protected int GetLineCount(int cells) => CellsInLine <= 0 ? 0 : (cells + CellsInLine - 1) / CellsInLine;

    public override int GetRequiredDummiesCount() =>
        Math.Max(0, Math.Max(LinesInView, GetLineCount(_elementsCount)) * CellsInLine - _elementsCount);

    public override void SetDummiesCount(int count)
    {
        _dummyCount = count;
        UpdateContentSize();
    }

    public override void AddDummy(RectTransform obj, int elementIndex)
    {
        _dummies.TryAdd(elementIndex, obj); // It may be there already.
        PutIntoCell(obj, GetGridPosition(elementIndex));
    }

    public override void RemoveDummyAt(int elementIndex) => _dummies.Remove(elementIndex);
}
