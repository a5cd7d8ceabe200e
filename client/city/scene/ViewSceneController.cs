namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>Activates its objects only while the scene of this object is the active one.</summary>
public sealed class ViewSceneController : Component
{
    /// <summary>If true, the active scene's name only needs to contain the name of this scene.</summary>
    [Authored]
    bool _allowPartOfName;
    List<SceneObject> _sceneObjects = [];
    string _sceneName;

    public void AddSceneObject(SceneObject obj) => _sceneObjects.Add(obj);

    protected override void Created()
    {
        _sceneName = Object.Scene.Name;
        Scenes.ActiveChanged += ActiveChanged;
    }

    protected override void Started() => ActiveChanged(before: null, Scenes.Active);

    protected override void Destroyed() => Scenes.ActiveChanged -= ActiveChanged;

    void ActiveChanged(Scene before, Scene now)
    {
        string activeName = now?.Name;
        bool isOwnScene =
            activeName != null && (_allowPartOfName ? activeName.Contains(_sceneName) : activeName == _sceneName);
        ChangeObjectsActive(isOwnScene);
    }

    void ChangeObjectsActive(bool isActive) => _sceneObjects.ForEach(obj => obj.OrNull()?.SetActive(isActive));
}
