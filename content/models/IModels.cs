namespace Korvo.ContentBuilder.Models;

/// <summary>The models of one topic. Every class that implements this takes part.</summary>
interface IModels
{
    void AddTo(ModelList all);
}
