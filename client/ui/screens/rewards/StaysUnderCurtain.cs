namespace Korvo.UI;

using Korvo.Engine;

/// <summary>
/// Marks a window that <see cref="RewardCurtain"/> does not hide, because there would be nothing behind it.
/// </summary>
public sealed class StaysUnderCurtain : Component;
