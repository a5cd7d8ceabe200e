namespace Korvo.Settings.Models;

/// <summary>The parts that character models are put together from.</summary>
public sealed class ModelSettings;
