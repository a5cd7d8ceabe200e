/*
 * Shows by colour and visibility whether a spell is being dragged. The drag, drop and cancel
 * events of the draggable component go through SetDraggableMode, which stores the state, and
 * UpdateIcon then derives both images from the two flags.
 */
namespace Korvo.UI.Widgets;

using Korvo.Engine;
using Korvo.GameInput.DragAndDrop;

/// <summary>The icon of a spell that can be dragged. While it is dragged, a grey copy stays in its place.</summary>
public sealed class SpellIconSwitchComponent : Component
{
    [Authored]
    Image _draggableImage;

    [Authored]
    Image _backImage;

    [Authored]
    AbstractDragble _draggableComponent;

    bool _isDraggingNow;

    [Unused]
    bool _isTransparent;

    protected override void Created()
    {
        _draggableComponent.OnDrag += _ => SetDraggableMode(isDraggingNow: true);
        _draggableComponent.OnDrop += (_, _) => SetDraggableMode(isDraggingNow: false);
        _draggableComponent.OnCancel += _ => SetDraggableMode(isDraggingNow: false);
    }

    public void SetDraggableMode(bool isDraggingNow)
    {
        _isDraggingNow = isDraggingNow;
        UpdateIcon();
    }

    [Unused]
    public void SetColorMode(bool isTransparent)
    {
        _isTransparent = isTransparent;
        UpdateIcon();
    }

    void UpdateIcon()
    {
        // The dragged icon ignores the transparency flag: with it set, a drag shows the icon at
        // alpha 1 and the grey copy at 0.5.
        float alpha = _isTransparent ? 0.5f : 1;
        _draggableImage.Color = Color.White.WithAlpha(_isDraggingNow ? 1 : alpha);
        _backImage.Color = new(0.5f, 0.5f, 0.5f, alpha);
        _backImage.Object.SetActive(_isDraggingNow);
    }
}
