namespace Korvo.ContentBuilder.Models;

/// <summary>Adds the models of one area to the game. Every class that implements this interface is used.</summary>
interface IModelProvider
{
    void AddModels(ModelList models);
}
