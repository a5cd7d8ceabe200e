namespace Korvo.Audio;

/// <summary>The events for which a button can play a sound.</summary>
public enum ButtonEvent
{
    PointerDown = 0,
    PointerClick = 1,
}
