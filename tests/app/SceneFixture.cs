namespace Korvo.Tests.App;

using Korvo.Engine;
using Korvo.SceneManagment;
using Korvo.Tests.UI;
using Korvo.UI;

/// <summary>The base of tests with a signed-in player, in scenes that the test defines.</summary>
public abstract class SceneFixture : SignedInFixture
{
    /// <summary>The messages that scenes have sent after loading, as "message@scene".</summary>
    protected readonly List<string> _sceneMessages = [];

    protected SceneFixture(params (string File, string Text)[] files)
    {
        ContentSystem.Provider = new MemoryContent([("Empty.xml", "<Scene/>"), .. files]);
        var start = ContentSystem.Initialize();
        _pair.WaitUntil(() => start.IsDone, "the content");
        foreach (string name in new[] { "SceneLoadComplete", "BattleSceneLoadComplete" })
            _pair
                .GetService<UIMessenger>()
                .Subscribe(name, message => _sceneMessages.Add($"{name}@{message.Parameters[0]}"));
    }

    /// <summary>Loads a scene, and returns its container.</summary>
    protected Container LoadScene(string scene, SceneLoadMode mode = SceneLoadMode.Single)
    {
        var load = _pair.GetService<SceneManager>().LoadScene(scene, mode, true);
        _pair.WaitUntil(() => load.Scene != null, scene);
        return load.Scene.Container;
    }
}
