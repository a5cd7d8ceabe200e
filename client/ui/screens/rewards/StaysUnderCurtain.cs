namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Marks a window that stands in for the world: nothing would be behind a <see cref="RewardCurtain"/> if it faded.
/// </summary>
public sealed class StaysUnderCurtain : Component;
