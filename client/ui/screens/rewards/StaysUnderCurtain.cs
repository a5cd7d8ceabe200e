namespace Korvo.UI;

using Korvo.Engine;

/// <summary>Marks a window that <see cref="RewardCurtain"/> must not hide, because nothing is behind it.</summary>
public sealed class StaysUnderCurtain : Component;
