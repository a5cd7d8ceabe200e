namespace Korvo.UI;

using System.Numerics;
using Korvo.Engine;

/// <summary>
/// Shows its object's tooltip while the pointer rests on the parent, or holds it. It takes no click away from anything.
/// What has opened under a pointer that still rests where it has tapped keeps quiet until that moves. When a button has
/// been tapped, its tooltip does not hide what has come of it.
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
    /// It comes whenever the pointer does. Unless the player has pressed there, and on no button, nobody has asked for it,
    /// so Back does not close it.
    /// </summary>
    public bool IsPassing => !_isPressed || _watcher.Get<Selectable>();

    /// <summary>Stands on the parent, which hears of the pointer wherever in it that is.</summary>
    sealed class Watcher : Component, IPointerEnter, IPointerExit
    {
        public bool IsOver;

        public void OnPointerEnter(PointerEvent e) => IsOver = true;

        public void OnPointerExit(PointerEvent e) => IsOver = false;

        protected override void OnDisabled() => IsOver = false;
    }

    protected override void Created()
    {
        _spawner = Get<TooltipSpawner>();
        _watcher = Transform.Parent.Object.GetOrAdd<Watcher>();
        _watcher.Get<Button>()?.Taken += () => _isDone = true;
    }

    protected override void OnEnabled() => _pointer = Device.Pointer;

    protected override void Frame()
    {
        _isPressed = _watcher.IsOver && (_isPressed || Device.PointerDown);
        _isDone = _watcher.IsOver && _isDone;
        _isSought = _watcher.IsOver && !_isDone && (_isSought || Device.Pointer != _pointer);
        _pointer = Device.Pointer;
        if (!_isSought)
        {
            _rested = 0;
            if (_spawner.IsOpen)
                _spawner.HideTooltip(); // Again and again: one that still fades in does not listen.
        }
        else if (_rested <= _delay)
        {
            _rested += Clock.UnscaledDelta;
            if (_rested > _delay)
                _spawner.ShowTooltip();
        }
    }
}
