namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Tells which sounds a component uses.</summary>
public interface IHaveSounds
{
    [Unused]
    EventReference[] GetEvents();
}
