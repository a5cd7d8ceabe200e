namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>A scaffold. While it is hidden, it waits above its final position.</summary>
public sealed class ScafoldData
{
    [Authored("object")]
    public SceneObject ScafoldObject;

    /// <summary>The distance between the two positions.</summary>
    [Authored]
    public float MoveDistance;

    [Authored]
    public AnimationData ShowAnimation = new();

    [Authored]
    public AnimationData HideAnimation = new();

    Vector3 _originalPos;

    [Unused]
    Vector3? _savedPosition;

    /// <summary>The scaffold. If the template has none, an empty object, so that the animation can continue.</summary>
    public SceneObject Object
    {
        get
        {
            if (ScafoldObject)
                return ScafoldObject;
            VantorLog.LogError(LogCategory.UI, "House scafold data is empty!");
            ScafoldObject = new();
            return ScafoldObject;
        }
    }

    public Vector3 GetShowPosition() => _originalPos;

    public Vector3 GetHidePosition() => _originalPos + MoveDistance * Vector3.UnitY;

    public void InitPosition()
    {
        _originalPos = Object.Transform.Position;
        InstantHide();
    }

    public void InstantHide()
    {
        Object.Transform.Position = GetHidePosition();
        Object.SetActive(false);
    }

    public void InstantShow()
    {
        Object.SetActive(true);
        Object.Transform.Position = _originalPos;
    }

    [Unused]
    public void SavePosition() => _savedPosition = Object.Transform.Position;

    [Unused]
    public void RestoreSavedPosition() => Object.Transform.Position = _savedPosition ?? Object.Transform.Position;
}

/// <summary>The delay and duration of a movement, in seconds.</summary>
public sealed class AnimationData
{
    [Authored]
    public float AnimationTime;
    public float DelayTime;

    [Authored]
    public Ease EaseType;
}
