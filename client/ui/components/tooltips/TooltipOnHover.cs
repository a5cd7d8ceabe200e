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
    float _hoverSeconds;
    Vector2 _lastPointerPosition;

    // What has happened since the pointer entered the parent.
    bool _hasPointerMoved;
    bool _wasPressed;
    bool _wasClicked;

    /// <summary>
    /// True if the tooltip was opened only by hovering or by pressing a button. The player did not ask for it then, so
    /// the back button does not close it.
    /// </summary>
    public bool IsPassing => !_wasPressed || _watcher.GetComponent<Selectable>();

    protected override void Created()
    {
        _spawner = GetComponent<TooltipSpawner>();
        _watcher = Transform.Parent.Object.GetOrAddComponent<Watcher>();
        _watcher.GetComponent<Button>()?.ClickAccepted += () => _wasClicked = true;
    }

    protected override void OnEnabled() => _lastPointerPosition = PlayerInput.Pointer;

    protected override void Frame()
    {
        if (_watcher.IsOver)
        {
            _hasPointerMoved |= PlayerInput.Pointer != _lastPointerPosition;
            _wasPressed |= PlayerInput.WasPointerPressed;
        }
        else
        {
            _hasPointerMoved = false;
            _wasPressed = false;
            _wasClicked = false;
        }
        _lastPointerPosition = PlayerInput.Pointer;

        bool isRequested = _hasPointerMoved && !_wasClicked;
        if (!isRequested)
        {
            _hoverSeconds = 0;
            if (_spawner.IsOpen)
                _spawner.HideTooltip(); // Called in every frame, because a tooltip that is still fading in ignores it.
        }
        else if (_hoverSeconds <= _delay)
        {
            _hoverSeconds += Clock.UnscaledDelta;
            if (_hoverSeconds > _delay)
                _spawner.ShowTooltip();
        }
    }

    /// <summary>Component of the parent, which receives the pointer events for the parent's whole area.</summary>
    sealed class Watcher : Component, IPointerEnter, IPointerExit
    {
        public bool IsOver;

        public void OnPointerEnter(PointerEvent e) => IsOver = true;

        public void OnPointerExit(PointerEvent e) => IsOver = false;

        protected override void OnDisabled() => IsOver = false;
    }
}
