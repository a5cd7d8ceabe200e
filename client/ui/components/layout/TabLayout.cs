namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// A strip of tabs. The selected one looks chosen and lies above the others; two side pieces can reach up to its edges.
/// </summary>
public sealed class TabLayout : TemplateDataLayout
{
    /// <summary>What stands in the strip from the start counts as tabs.</summary>
    [Unused]
    bool _processStaticChildrens;

    [Unused]
    bool _controlSideTransforms;

    [Unused, Optional]
    RectTransform _leftSideTransform;

    [Unused, Optional]
    RectTransform _rightSideTransform;

    [Unused]
    float _rightOutsideOffset;

    /// <summary>Sent when a tab was picked, so that all strips can share one template for their tabs.</summary>
    [Authored("then"), Names(NamesAttribute.Message)]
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
            element.Get<CacheItemDataView>()?.SetGameEvent(_raiseGameEventAfterPick);
        ShowAsChosen(element.Rect, index == _selectedIndex);
    }

    public override void ApplyUdate()
    {
        base.ApplyUdate();
        Reorder();
    }

    public void SetSelectedElementIndex(int elementIndex)
    {
        _selectedIndex = elementIndex;
        Reorder();
    }

    /// <summary>The position of the tab that shows a thing; -1 if none does.</summary>
    public int IndexOf(object thing) =>
        _childObjects.FindIndex(tab => tab && tab.Get<SubDataViewModel>()?.Object == thing);

    void Reorder()
    {
        // The mark at a tab's corner reaches over the next tab, and over those of the line above.
        foreach (
            var (i, tab) in _childObjects.Index().OrderBy(tab => LineOf(tab.Index)).ThenByDescending(tab => tab.Index)
        )
        {
            if (tab is not { IsAlive: true })
                continue;
            tab.SetAsLastSibling();
            ShowAsChosen(tab, i == _selectedIndex);
        }
        if (_childObjects.ElementAtOrDefault(_selectedIndex) is not { IsAlive: true } selected)
            return;
        selected.SetAsLastSibling();
        if (_controlSideTransforms)
            FitSides(selected);
    }

    static void ShowAsChosen(RectTransform tab, bool isChosen)
    {
        foreach (var graphic in tab.Object.GetDown<StyledGraphic>())
            graphic.IsChosen = isChosen;
    }

    void FitSides(RectTransform tab)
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
