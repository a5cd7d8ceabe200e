namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// The tabs of a list, in one or more lines. The selected tab is highlighted and drawn in front of the others.
/// </summary>
public sealed class TabLayout : TemplateDataLayout
{
    /// <summary>If true, objects that are in the row from the start are treated as tabs.</summary>
    [Unused]
    bool _processStaticChildrens;

    /// <summary>If true, two objects fill the space beside the selected tab. No template uses this yet.</summary>
    [Unused]
    bool _controlSideTransforms;

    [Unused, Optional]
    RectTransform _leftSideTransform;

    [Unused, Optional]
    RectTransform _rightSideTransform;

    [Unused]
    float _rightOutsideOffset;

    /// <summary>
    /// Raised when the player selects a tab. It is set here and not in the tabs, so that all rows can share one
    /// template for them.
    /// </summary>
    [Authored("then"), RefersTo(RefersToAttribute.Message)]
    string _raiseGameEventAfterPick;

    [Authored("chosen")]
    int _selectedIndex;

    protected override void Created()
    {
        base.Created();
        if (!_processStaticChildrens)
            return;
        foreach (var (index, child) in Transform.Children.ToArray().Index())
            OnObjectAdded(index, child.Object);
    }

    protected override void OnObjectAdded(int index, SceneObject element)
    {
        base.OnObjectAdded(index, element);
        if (_raiseGameEventAfterPick != null)
            element.GetComponent<CacheItemDataView>()?.SetGameEvent(_raiseGameEventAfterPick);
        SetSelected(element.Rect, index == _selectedIndex);
    }

    public override void ApplyUdate()
    {
        base.ApplyUdate();
        UpdateTabs();
    }

    public void SetSelectedElementIndex(int elementIndex)
    {
        _selectedIndex = elementIndex;
        UpdateTabs();
    }

    /// <summary>Returns the index of the tab that shows this object, or -1.</summary>
    public int IndexOf(object thing) =>
        _childObjects.FindIndex(tab => tab && tab.GetComponent<SubDataViewModel>()?.Object == thing);

    /// <summary>Highlights the selected tab, and determines which tabs are in front of others.</summary>
    void UpdateTabs()
    {
        // The order of the siblings does not change the places of the tabs, only which are in front. The badge at the
        // corner of a tab overlaps the next tab and the line above. So the lower lines and, within a line, the earlier
        // tabs must be in front.
        var tabsFromBack = _childObjects
            .Index()
            .OrderBy(entry => GetLineIndex(entry.Index))
            .ThenByDescending(entry => entry.Index);
        foreach (var (i, tab) in tabsFromBack)
        {
            if (tab is not { IsAlive: true })
                continue;
            tab.SetAsLastSibling();
            SetSelected(tab, i == _selectedIndex);
        }

        // The selected tab is in front of all others.
        if (_childObjects.ElementAtOrDefault(_selectedIndex) is not { IsAlive: true } selected)
            return;
        selected.SetAsLastSibling();
        if (_controlSideTransforms)
            StretchSides(selected);
    }

    static void SetSelected(RectTransform tab, bool isSelected)
    {
        foreach (var graphic in tab.Object.GetComponentsInChildren<StyledGraphic>())
            graphic.IsChosen = isSelected;
    }

    /// <summary>Makes the objects on both sides of a tab end at its edges.</summary>
    void StretchSides(RectTransform tab)
    {
        float size = Rect.SizeDelta.X;
        float pivot = Rect.Pivot.X;
        float x = tab.AnchoredPosition.X;
        float left = x + size * (1 - pivot) - Rect.Width;
        float right = x + tab.Width - size * pivot;
        float leftWidth = left - _leftSideTransform.AnchoredPosition.X;
        _leftSideTransform.SizeDelta = _leftSideTransform.SizeDelta with { X = leftWidth };
        _rightSideTransform.AnchoredPosition = _rightSideTransform.AnchoredPosition with { X = right };
        _rightSideTransform.SizeDelta = _rightSideTransform.SizeDelta with { X = _rightOutsideOffset - right };
    }
}
