namespace Korvo.Engine;

using System.Numerics;

/// <summary>The data of a pointer event. All events share one object, so do not store a reference to it.</summary>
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

/// <summary>Received by the object that was pressed, even if the pointer has left it since.</summary>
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

/// <summary>Received by the object under the pointer when a drag ends.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

public interface IScroll
{
    void OnScroll(PointerEvent e);
}

/// <summary>Receives keyboard input while it is selected.</summary>
public interface IKeyboard
{
    void OnFocusChanged(bool isFocused);
    void OnKey(Key key);
    void OnText(string text);
}
