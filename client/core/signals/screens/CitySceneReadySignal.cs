namespace Korvo.Core.Signals;

using Korvo.SceneManagment;

/// <summary>The player stands in the city.</summary>
public sealed class CitySceneReadySignal(CitySceneLoadCompleted citySceneLoadCompleted) : IGameSignal
{
    public readonly CitySceneLoadCompleted CitySceneLoadCompleted = citySceneLoadCompleted;
}
