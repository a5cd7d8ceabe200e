/*
 * The outcome of an operation, set at most once by ContentHandle.Complete.
 */
namespace Korvo.Engine;

public enum ContentStatus
{
    /// <summary>
    /// Still running, or released before completion.
    /// </summary>
    None,
    Succeeded,
    Failed,
}
