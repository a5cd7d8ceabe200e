namespace Korvo.Game.Controllers;

using Korvo.Engine;

/// <summary>Shows one model after another, and tells those who adjust each.</summary>
public interface IMeshMorphSource
{
    event Action<SceneObject> OnHeroUpdated;
    bool IsExists { get; }
    DummyLoader LastDummy { get; }
}
