namespace Korvo.Game.DTO;

/// <summary>Whether a resource has a storage limit, and whether rewards may exceed it.</summary>
public sealed class ResourceLimitRule
{
    public bool IsLimited;
    public bool CanExceedLimit;
}
