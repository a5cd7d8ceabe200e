namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Shows models, and raises an event for each new one, so that its morphs can be adjusted.</summary>
public interface IMeshMorphSource
{
    [Unused]
    event Action<SceneObject> OnHeroUpdated;

    [Unused]
    bool IsExists { get; }

    [Unused]
    DummyLoader LastDummy { get; }
}
