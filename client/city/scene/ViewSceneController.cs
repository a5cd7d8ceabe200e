namespace KorvoGame.CityScene;

using Korvo.Engine;

/// <summary>Keeps objects switched on only while its own scene is the active one.</summary>
public sealed class ViewSceneController : Component
{
    /// <summary>Any scene whose name holds that of this one counts too.</summary>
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

    protected override void Started() => ActiveChanged(null, Scenes.Active);

    protected override void Destroyed() => Scenes.ActiveChanged -= ActiveChanged;

    void ActiveChanged(Scene before, Scene now) =>
        ChangeObjectsActive(
            now?.Name is { } name && (_allowPartOfName ? name.Contains(_sceneName) : name == _sceneName)
        );

    void ChangeObjectsActive(bool isActive) => _sceneObjects.ForEach(obj => obj.OrNull()?.SetActive(isActive));
}
