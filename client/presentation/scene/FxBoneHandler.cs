namespace Korvo.Game.OnObjects;

using Korvo.Engine;

/// <summary>Lists the effects of a model part. They are attached to bones when the model is assembled.</summary>
public sealed class FxBoneHandler : Component
{
    public List<FxBoneData> FxData = [];
}

/// <summary>An effect, and the name of the bind point for it.</summary>
public sealed class FxBoneData
{
    public string BoneName;
    public SceneObject FxObject;
}
