namespace Korvo.Tasks;

using Korvo.Core;
using Korvo.Engine;
using Korvo.SceneManagment;

/// <summary>Loads a scene, and can wait until it is loaded.</summary>
public sealed class OpenSceneTask(SceneManager sceneManager, GameMessenger gameMessenger) : BaseTask(gameMessenger)
{
    string _sceneName;
    SceneLoadMode _sceneMode;
    bool _activate;
    bool _waitForLoad;
    bool _isSceneLoaded;
    ISceneLoadInfo _sceneLoadInfo;

    public override string[] TaskParameters => [_sceneName, $"{_sceneMode}", $"{_activate}"];
    public override float Progress => _isSceneLoaded ? 1 : _sceneLoadInfo?.Progress ?? 0;

    public OpenSceneTask Init(string sceneName, SceneLoadMode sceneMode, bool activate, bool waitForLoad)
    {
        _sceneName = sceneName;
        _sceneMode = sceneMode;
        _activate = activate;
        _waitForLoad = waitForLoad;
        return this;
    }

    public override void Start()
    {
        base.Start();
        _sceneLoadInfo = sceneManager.LoadScene(_sceneName, _sceneMode, _activate);
        if (!_waitForLoad)
            TaskComplete(); // A missing scene is only logged, by the scene manager.
        else if (_sceneLoadInfo == null)
            Fail();
        else
            _sceneLoadInfo.Complete += () => Clock.NextFrame(Loaded); // The services of the scene have started by then.
    }

    public override void Dispose()
    {
        base.Dispose();
        _isSceneLoaded = true; // The task is over, so its progress stays at 1.
        _sceneLoadInfo?.Dispose(); // Only removes its handlers. The scene continues to load.
        _sceneLoadInfo = null;
    }

    void Loaded()
    {
        if (_activate && _sceneLoadInfo?.Scene == null)
            Fail();
        else
            TaskComplete();
    }

    void Fail() => TaskError($"The scene {_sceneName} could not be loaded.");
}
