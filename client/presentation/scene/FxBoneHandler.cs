namespace Korvo.Game.OnObjects;

using Korvo.Engine;

/// <summary>
/// Stands on a part of a figure, and names the effects that whoever puts the figure together hangs on its bones.
/// </summary>
public sealed class FxBoneHandler : Component
{
    public List<FxBoneData> FxData = [];
}

/// <summary>An effect, and the bind point that it belongs on.</summary>
public sealed class FxBoneData
{
    public string BoneName;
    public SceneObject FxObject;
}
