namespace Korvo.ContentBuilder.Models;

using Korvo.Engine;

/// <summary>Functions that create models, by address. Each receives the address as the model's name.</summary>
sealed class ModelList : Dictionary<string, Func<string, Model>>;
