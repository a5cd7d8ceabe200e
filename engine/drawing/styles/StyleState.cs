namespace Korvo.Engine;

/// <summary>The state of a control. A style can look different in each state.</summary>
[Flags]
public enum StyleState
{
    Normal = 0,
    Hover = 1,
    Pressed = 2,
    Disabled = 4,
    Chosen = 8,
}
