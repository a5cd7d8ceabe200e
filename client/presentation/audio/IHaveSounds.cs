namespace Korvo.Audio;

using Korvo.Engine;

/// <summary>Reports which sounds a component uses, so that tests can check them.</summary>
public interface IHaveSounds
{
    [Unused]
    EventReference[] GetEvents();
}
