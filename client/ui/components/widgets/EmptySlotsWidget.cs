/*
 * Turns a number of free slots into visible list entries whose objects load asynchronously.
 * SetOutput hands new data to UpdateSlots, which stores the count, requests the slots that are
 * missing and sets what is visible. Each finished load then runs UpdateLayout, which applies the
 * stored count again, so a slot that arrives late still follows the newest data.
 */
namespace Korvo.UI;

using Korvo.Core.Content;
using Korvo.Engine;
using Korvo.Game.Player;

/// <summary>
/// Shows the free slots of a list and, after them, a slot with a plus sign for getting more slots. All slots are
/// created once, and then only shown and hidden.
/// </summary>
public sealed class EmptySlotsWidget : AbstractDataView, IAssetBundleSoure
{
    [Authored("empty")]
    ContentReference _emptySlotReference;

    [Authored("plus")]
    ContentReference _firstEmptySlotReference;

    [Authored("content")]
    RectTransform _contentTransform;

    int _currentSlotCount;
    /// <summary>
    /// Does not shrink before Destroyed; the index of an entry decides whether it is shown.
    /// </summary>
    readonly List<ResourceTask<SceneObject>> _currentObjects = [];
    ResourceTask<SceneObject> _plusSlotOperation;
    bool _isCreatePlusWidget = true;

    [Unused]
    public List<ContentReference> GetAssetReferences() => [_emptySlotReference, _firstEmptySlotReference];

    [Unused]
    protected override bool IsDataFieldCanBeEmpty() => true;

    SceneObject PlusSlot => _plusSlotOperation?.Handle.Result.OrNull();

    [Unused]
    public void ShowPlusWidgetVisible() => AllowPlus(true);

    [Unused]
    public void HidePlusWidgetVisible() => AllowPlus(false);

    [Unused]
    void AllowPlus(bool isAllowed)
    {
        _isCreatePlusWidget = isAllowed;
        PlusSlot?.SetActive(isAllowed);
    }

    protected override void SetOutput(object obj)
    {
        if (obj is FreeSlotsData data)
            UpdateSlots(data);
    }

    void UpdateSlots(FreeSlotsData data)
    {
        _currentSlotCount = data.FreeSlotsCount;
        // Only the shortfall is created: with counts of 5, 3 and 5 in turn, five slots are
        // requested at first, those at index 3 and 4 are then hidden, and finally shown again
        // without a new request.
        while (_currentObjects.Count < _currentSlotCount)
            _currentObjects.Add(Create(_emptySlotReference));
        ShowSlots();

        bool hasPlus = data.IsNeedShowPlusSlot && _isCreatePlusWidget;
        if (hasPlus)
            _plusSlotOperation ??= Create(_firstEmptySlotReference);
        PlusSlot?.SetActive(hasPlus);
    }

    ResourceTask<SceneObject> Create(ContentReference template)
    {
        var task = ResourceManager.Instance.Instantiate(template, new(_contentTransform));
        task.OnLoadComplete += _ => UpdateLayout();
        return task;
    }

    void ShowSlots()
    {
        for (int i = 0; i < _currentObjects.Count; i++)
            _currentObjects[i].Handle.Result.OrNull()?.SetActive(i < _currentSlotCount);
    }

    void UpdateLayout()
    {
        // A load can finish after this view is destroyed.
        if (!IsAlive)
            return;
        ShowSlots();
        // A slot that is created after the plus sign would otherwise stand behind it.
        PlusSlot?.Transform.SetAsLastSibling();
        UiLayout.RebuildNow(_contentTransform);
    }

    protected override void Destroyed()
    {
        base.Destroyed();
        foreach (var slot in _currentObjects)
            slot.Release();
        _currentObjects.Clear();
    }
}
