namespace Korvo.Engine;

using System.Numerics;

/// <summary>What the pointer does to the interface. Reused from event to event: copy what you keep.</summary>
public sealed class PointerEvent
{
    /// <summary>In pixels of the window.</summary>
    public Vector2 Position,
        PressPosition,
        Delta;
    public PointerButton Button;
    public Vector2 Scroll;

    /// <summary>The frontmost object under the pointer.</summary>
    public SceneObject Target;

    /// <summary>The frontmost object under the pointer when it was pressed.</summary>
    public SceneObject PressTarget;

    /// <summary>The object that is being dragged.</summary>
    public SceneObject Dragged;
}

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// <summary>Goes to the object that was pressed, wherever the pointer is by now.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

public interface IBeginDrag
{
    void OnBeginDrag(PointerEvent e);
}

public interface IDrag
{
    void OnDrag(PointerEvent e);
}

public interface IEndDrag
{
    void OnEndDrag(PointerEvent e);
}

/// <summary>Goes to what lies under the pointer when a drag ends.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

public interface IScroll
{
    void OnScroll(PointerEvent e);
}

/// <summary>Has the keyboard while it is selected.</summary>
public interface IKeyboard
{
    void OnSelected(bool on);
    void OnKey(Key key);
    void OnText(string text);
}
