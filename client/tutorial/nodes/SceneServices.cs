namespace Korvo.Tutorial;

using Korvo.Engine;

/// <summary>Finds the services of the place in which the player is: the town, a battle or a replay.</summary>
static class SceneServices
{
    static readonly string[] Places = ["Scene_City", "Scene_Battle", "Scene_Replay"];

    /// <summary>Null while no such scene is loaded.</summary>
    public static Container Find()
    {
        foreach (string place in Places)
            if (Scenes.Find(place)?.Container is { } services) return services;
        return null;
    }
}
