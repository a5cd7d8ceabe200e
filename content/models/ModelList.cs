namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Addresses, and what draws the model of each; it is told the address.</summary>
sealed class ModelList : Dictionary<string, Func<string, Model>>;
