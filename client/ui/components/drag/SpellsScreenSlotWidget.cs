namespace Korvo.UI;

using Korvo.Engine;

/// <summary>A slot of the spell deck. The screen highlights the slot that a dragged spell would go to.</summary>
public sealed class SpellsScreenSlotWidget : Component
{
    [Authored("hover")]
    SceneObject _hoverObject;

    [Authored("model")]
    SubDataViewModel _subDataViewModel;

    [Authored("source")]
    DragSourceWidget _dragSourceWidget;

    public SubDataViewModel SubDataViewModel => _subDataViewModel;
    public DragSourceWidget DragSourceWidget => _dragSourceWidget;

    public void SetHover(bool isHover) => _hoverObject.SetActive(isHover);
}
