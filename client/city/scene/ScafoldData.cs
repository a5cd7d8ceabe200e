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

    public Vector3 GetShowPosition() => _originalPos;

    public Vector3 GetHidePosition() => _originalPos + MoveDistance * Vector3.UnitY;

    public void InitPosition()
    {
        if (!ScafoldObject)
        {
            EngineConsole.WriteError("House scafold data is empty!");
            ScafoldObject = new(); // The animation continues with an empty object.
        }
        _originalPos = ScafoldObject.Transform.Position;
        InstantHide();
    }

    public void InstantHide()
    {
        ScafoldObject.Transform.Position = GetHidePosition();
        ScafoldObject.SetActive(false);
    }

    public void InstantShow()
    {
        ScafoldObject.SetActive(true);
        ScafoldObject.Transform.Position = _originalPos;
    }

    [Unused]
    public void SavePosition() => _savedPosition = ScafoldObject.Transform.Position;

    [Unused]
    public void RestoreSavedPosition() =>
        ScafoldObject.Transform.Position = _savedPosition ?? ScafoldObject.Transform.Position;
}

/// <summary>The delay and duration of a movement, in seconds.</summary>
public sealed class AnimationData
{
    [Authored]
    public float AnimationTime;

    [Authored]
    public float DelayTime;

    [Authored]
    public Ease EaseType;
}
