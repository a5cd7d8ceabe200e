namespace Korvo.GOHelpers;

using System.Numerics;
using Korvo.Engine;
using Korvo.GameInput;

/// <summary>Disables a button while the player swipes over it, so that a swipe is not a click.</summary>
public sealed class DisableButtonOnInputMove : Component
{
    /// <summary>The button on this object, unless another one is set.</summary>
    [Authored("button")]
    Button _button;
    PointerInputManager _inputManager;
    bool _prevButtonInteractable;
    bool _isMove;

    [Inject]
    void Construct(PointerInputManager inputManager)
    {
        _inputManager = inputManager;
        _button ??= GetComponent<Button>();
        inputManager.Swiped += OnSwiped;
        inputManager.Released += OnReleased;
    }

    void OnSwiped(SwipeType type)
    {
        _prevButtonInteractable = _button.Interactable;
        _isMove = true;
        _button.Interactable = false;
    }

    void OnReleased(Vector2 point)
    {
        if (_isMove)
            _button.Interactable = _prevButtonInteractable;
        _isMove = false;
    }

    protected override void LetGo()
    {
        if (_inputManager is null)
            return;
        _inputManager.Swiped -= OnSwiped;
        _inputManager.Released -= OnReleased;
    }
}
