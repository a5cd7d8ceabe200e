namespace Korvo.UI;

using Korvo.Engine;
using Korvo.Game.Technology;

/// <summary>A technology in the view of the technology tree: its scene object, and its lines by name.</summary>
public sealed class NodeObject
{
    public TechnologyItem nodeInfo;
    public SceneObject nodeObject;
    public Dictionary<string, NodeConnection> createdConnections = [];
}

public enum NodeConectionType
{
    SolidLine = 0,
    StartPart = 1,
    MiddlePart = 2,
    EndPart = 3,
}

/// <summary>A line between two technologies, or a part of one.</summary>
public sealed class NodeConnection
{
    public string UsedKey;
    public NodeConectionType Type;
    public RectTransform connectionTransform;
    public TechnologyNodeWidget outputNode;
    public TechnologyNodeWidget inputNode;
}
