namespace Korvo.Presentation;

using System.Numerics;
using Korvo.Engine;

/// <summary>The parameters for one use of an effect.</summary>
public sealed class FxInputData
{
    public ContentReference AddressableReference;
    public string CasterUid;
    public Vector3 StartPosition;
    public List<string> TargetUids = [];
    public List<Vector3> DestinationPositions = [];

    /// <summary>The radius of an area.</summary>
    public float Scale;

    /// <summary>Called with the effect's id and each new stage.</summary>
    public List<Action<long, FxStage>> StageListeners = [];

    /// <summary>
    /// Called when the effect hits. The arguments are the effect's id, always 0, and the effect's transform.
    /// </summary>
    public Action<long, int, Transform> ImpactListener;

    public void AddTarget(string unitId, Vector3 position)
    {
        TargetUids.Add(unitId);
        DestinationPositions.Add(position);
    }
}
