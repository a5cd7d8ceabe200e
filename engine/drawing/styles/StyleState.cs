namespace Korvo.Engine;

/// <summary>What a widget is going through; its style may look different in each state.</summary>
[Flags]
public enum StyleState
{
    Normal = 0,
    Hover = 1,
    Pressed = 2,
    Disabled = 4,
    Chosen = 8,
}
