namespace Korvo.ContentBuilder;

/// <summary>
/// Turns some of the sources below content/ into files for the packs. Every class that implements this
/// and has a constructor without parameters takes part; steps run side by side and do not see each other's files.
/// A step runs again when one of its sources, or its code, has changed.
/// </summary>
public interface IContentStep
{
    /// <summary>
    /// What it reads, as patterns below content/ where * stands for anything, "/" included: "texts/*.txt". Empty if all
    /// it needs is code.
    /// </summary>
    IReadOnlyList<string> Sources { get; }

    /// <summary>What it only looks at: these files still travel as they are, or go to another step.</summary>
    IReadOnlyList<string> LooksAt => [];

    /// <summary>True: built for each source alone, so that one changed file costs one file.</summary>
    bool OneByOne => false;

    /// <summary>Changes with the code that it consists of; null if any code of the builder may be part of it.</summary>
    string CodeVersion => null;

    /// <summary>
    /// Must give the same files for the same sources: no dates, no random numbers, no order of a hash table.
    /// </summary>
    void Build(IReadOnlyList<SourceFile> sources, ContentOutput output);
}
