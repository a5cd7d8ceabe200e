namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Shows one model after another, and tells those who adjust each.</summary>
public interface IMeshMorphSource
{
    [Unused]
    event Action<SceneObject> OnHeroUpdated;

    [Unused]
    bool IsExists { get; }

    [Unused]
    DummyLoader LastDummy { get; }
}
