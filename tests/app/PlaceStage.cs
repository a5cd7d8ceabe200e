namespace Korvo.Tests.App;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.Tests.UI;
using Korvo.UI;

/// <summary>Tests of a player who has signed in, in scenes that the test writes down.</summary>
public abstract class PlaceStage : SignedIn
{
    /// <summary>What the scenes have announced, as "message@scene".</summary>
    protected readonly List<string> _announced = [];

    protected PlaceStage(params (string File, string Text)[] files)
    {
        ContentSystem.Provider = new MemoryContent([("Empty.xml", "<Scene/>"), .. files]);
        var start = ContentSystem.Initialize();
        _pair.WaitUntil(() => start.IsDone, "the content");
        foreach (string name in new[] { "SceneLoadComplete", "BattleSceneLoadComplete" })
            _pair.Get<UIMessenger>().Subscribe(name, message => _announced.Add($"{name}@{message.Parameters[0]}"));
    }

    /// <summary>Returns the container of the scene's place.</summary>
    protected Container Open(string scene, SceneLoadMode mode = SceneLoadMode.Single)
    {
        var load = _pair.Get<SceneManager>().LoadScene(scene, mode, true);
        _pair.WaitUntil(() => load.Scene != null, scene);
        return load.Scene.Container;
    }
}
