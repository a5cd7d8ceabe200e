namespace Korvo.Audio;

/// <summary>What a button can sound for.</summary>
public enum ButtonEvent
{
    PointerDown = 0,
    PointerClick = 1,
}
