namespace Korvo.UnitAvatarMaking;

using System.Numerics;
using Korvo.Engine;

/// <summary>The settings for one type of portrait: pose, camera and lights.</summary>
public sealed class CharacterPresetData
{
    [Authored]
    public string RoleId;

    /// <summary>The state in the animator controller that poses the model.</summary>
    [Authored]
    public string AnimationClipName;
    public List<OverrideClipName> OverrideClipNames = [];
    public float FoV = 24;

    [Authored]
    public PhotoLightsData LightData;

    [Authored]
    public PhotoModelPositionData ModelPositionData = new();

    public string GetPose(string animatorOverride)
    {
        if (string.IsNullOrEmpty(animatorOverride))
            return AnimationClipName;
        var otherPose = OverrideClipNames.Find(x => x.AnimatorOverrideName == animatorOverride);
        return otherPose == null ? AnimationClipName : otherPose.ClipName;
    }

    /// <summary>Another pose for characters with a certain set of animations.</summary>
    public sealed class OverrideClipName
    {
        public string AnimatorOverrideName;
        public string ClipName;
    }
}

public sealed class PhotoLightsData
{
    [Authored]
    public List<PhotoLightSettings> LightSettings = [];
}

public sealed class PhotoLightSettings
{
    public Vector3 Position;

    [Authored]
    public Vector3 Rotation;

    [Authored]
    public PhotoLightType LightType;

    [Authored]
    public float Intesity = 1;

    [Authored]
    public Color LightColor = Color.White;
    public float Range;
}

/// <summary>The positions of the camera and its parent. Rotations are in degrees.</summary>
public sealed class PhotoModelPositionData
{
    [Authored]
    public Vector3 ParentPosition;

    [Authored]
    public Vector3 ParentRotation;

    [Authored]
    public Vector3 Position;
    public Vector3 Rotation;
}
