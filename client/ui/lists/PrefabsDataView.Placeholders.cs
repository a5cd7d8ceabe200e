namespace Korvo.UI;

using Korvo.Engine;

// The placeholders that fill the rest of the visible area. No template uses them yet.
public partial class PrefabsDataView
{
    /// <summary>
    /// Whether there are placeholders. The template must also set how to count them: with a layout, or with a number.
    /// </summary>
    [Authored("empty")]
    FillEmptySpaceType _fillEmptyType;

    /// <summary>The visible area; by default this list.</summary>
    [Unused, Optional]
    RectTransform _viewportTransform;

    [Unused, Optional]
    Grid _gridLayoutGroup;

    /// <summary>If true, a partly visible row of the grid needs no placeholders.</summary>
    [Unused]
    bool _strictComplianceForMainGroup;

    [Unused, Optional]
    LineGroup _layoutGroup;

    [Unused]
    bool _overrideDummySize;

    /// <summary>If true, the number is not calculated. The template sets it, or <see cref="SetDummyCount"/>.</summary>
    [Unused]
    bool _overrideDummyCount;
    string _dummyCount = "";

    [Unused]
    int _innerDummyCount;

    readonly Placeholders _placeholders = new();

    public bool IsNeedFillEmptySpace => _fillEmptyType != FillEmptySpaceType.None;
    public bool IsCollectionHaveDummyPrefab => collection && collection.IsCollectionHaveDummyPrefab;

    [Unused]
    public void SetDummyCount(int count) => _innerDummyCount = count;

    /// <summary>The first element determines the size of the placeholders.</summary>
    void MeasureForPlaceholders(SceneObject element)
    {
        if (!IsNeedFillEmptySpace || _placeholders.IsElementMeasured || !element.Rect)
            return;

        if (Container is RectTransform container)
            UiLayout.RebuildNow(container); // This sets the size of the element.
        _placeholders.SetElementSize(element.Rect.Size);
        UpdatePlaceholders();
    }

    void UpdatePlaceholders()
    {
        bool isTooEarly = _layoutGroup && !_placeholders.IsElementMeasured && _elements.Count > 0;
        if (IsNeedFillEmptySpace && IsCollectionHaveDummyPrefab && !isTooEarly)
            _placeholders.Show(GetRequiredDummiesCount(), collection, Container, _overrideDummySize);
    }

    int GetRequiredDummiesCount()
    {
        if (_overrideDummyCount)
        {
            _ = int.TryParse(_dummyCount, out int count);
            return _innerDummyCount != 0 ? _innerDummyCount : count;
        }

        var view = _viewportTransform ? _viewportTransform : Object.Rect;
        if (_gridLayoutGroup)
            return Placeholders.CountMissing(
                _gridLayoutGroup,
                view.Size,
                _elements.Count,
                _strictComplianceForMainGroup
            );
        return _layoutGroup ? _placeholders.CountMissing(_layoutGroup, view.Size, _elements.Count) : 0;
    }
}
