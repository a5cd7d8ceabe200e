namespace KorvoGame.CityScene;

using System.Numerics;
using Korvo;
using Korvo.Engine;
using Korvo.Logging;

/// <summary>A scaffold, which waits above its place until it is needed.</summary>
public sealed class ScafoldData
{
    [Authored("object")]
    public SceneObject ScafoldObject;

    /// <summary>How far above.</summary>
    [Authored]
    public float MoveDistance;

    [Authored]
    public AnimationData ShowAnimation = new();

    [Authored]
    public AnimationData HideAnimation = new();

    Vector3 _originalPos;

    [Unused]
    Vector3? _savedPosition;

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

/// <summary>When a move begins and how long it takes, in seconds.</summary>
public sealed class AnimationData
{
    [Authored]
    public float AnimationTime;
    public float DelayTime;

    [Authored]
    public Ease EaseType;
}
