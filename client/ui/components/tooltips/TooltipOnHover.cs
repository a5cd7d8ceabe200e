namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Shows the object's tooltip when the pointer has been over the parent for a moment, without blocking clicks. If the
/// parent appears under a resting pointer, the tooltip waits until the pointer moves. After a click on the parent's
/// button it stays closed, so that it does not cover the result.
/// </summary>
public sealed class TooltipOnHover : Component
{
    float _delay = 0.3f;

    TooltipSpawner _spawner;
    Watcher _watcher;
    float _rested;
    Vector2 _pointer;
    bool _isSought;
    bool _isPressed;
    bool _isDone;

    /// <summary>
    /// True if the tooltip was opened only by hovering or by pressing a button. The player did not ask for it then, so
    /// the back button does not close it.
    /// </summary>
    public bool IsPassing => !_isPressed || _watcher.GetComponent<Selectable>();

    /// <summary>Component of the parent, which receives the pointer events for the parent's whole area.</summary>
    sealed class Watcher : Component, IPointerEnter, IPointerExit
    {
        public bool IsOver;

        public void OnPointerEnter(PointerEvent e) => IsOver = true;

        public void OnPointerExit(PointerEvent e) => IsOver = false;

        protected override void OnDisabled() => IsOver = false;
    }

    protected override void Created()
    {
        _spawner = GetComponent<TooltipSpawner>();
        _watcher = Transform.Parent.Object.GetOrAddComponent<Watcher>();
        _watcher.GetComponent<Button>()?.Taken += () => _isDone = true;
    }

    protected override void OnEnabled() => _pointer = Device.Pointer;

    protected override void Frame()
    {
        _isPressed = _watcher.IsOver && (_isPressed || Device.WasPointerPressed);
        _isDone = _watcher.IsOver && _isDone;
        _isSought = _watcher.IsOver && !_isDone && (_isSought || Device.Pointer != _pointer);
        _pointer = Device.Pointer;
        if (!_isSought)
        {
            _rested = 0;
            if (_spawner.IsOpen)
                _spawner.HideTooltip(); // Called in every frame, because a tooltip that is still fading in ignores it.
        }
        else if (_rested <= _delay)
        {
            _rested += Clock.UnscaledDelta;
            if (_rested > _delay)
                _spawner.ShowTooltip();
        }
    }
}
