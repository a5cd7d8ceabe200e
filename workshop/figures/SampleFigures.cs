namespace Korvo.Workshop;

using Korvo.ContentBuilder.Models;
using Korvo.Engine;

/// <summary>
/// Creates figures as single models for tests and measurements of the engine, which cannot read the game's model
/// strings.
/// </summary>
public static class SampleFigures
{
    public static LookCatalog Looks { get; } = LookCatalog.Read(ContentBuilder.Program.FindContentFolder());

    public static Model CreateModel(string id, float detail = 1) => FigureModels.CreateFigure(id, Looks[id], detail);
}
