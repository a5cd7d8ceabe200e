namespace Korvo.Settings.Models;

/// <summary>Which animations go with which weapon and which monster.</summary>
public sealed class AnimatorLinkSettings;
