namespace Korvo.UI;

using Korvo.Engine;

/// <summary>An object in a window, inside which a screen can show an instance of any template.</summary>
public sealed class UIPrefabComponent : Component
{
    [Authored]
    RectTransform _root;
    BaseUIPrefabLoadLogic _baseUIPrefabLogic;

    public event Action<SceneObject> LoadComplete;
    public SceneObject LoadedObject => _baseUIPrefabLogic?.LoadedObject;

    protected override void Created() =>
        _baseUIPrefabLogic = new BaseUIPrefabLoadLogic(
            _root.OrNull() ?? Object.Rect,
            instance => LoadComplete?.Invoke(instance),
            isNeedResetRotation: false
        );

    public void Set(ContentReference assetReference) => _baseUIPrefabLogic.Set(assetReference);

    protected override void Destroyed() => _baseUIPrefabLogic.Clear();
}
