namespace Korvo.Core.Signals;

using Korvo.SceneManagment;

/// <summary>The city is loaded and visible.</summary>
public sealed class CitySceneReadySignal(CitySceneLoadCompleted citySceneLoadCompleted) : IGameSignal
{
    public readonly CitySceneLoadCompleted CitySceneLoadCompleted = citySceneLoadCompleted;
}
