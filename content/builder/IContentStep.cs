namespace Korvo.ContentBuilder;

/// <summary>
/// Converts some of the sources below content/ to files for the packs. Every class that implements this interface and
/// has a constructor without parameters is used. Steps run in parallel and do not see each other's output. A step runs
/// again when its code or one of its sources has changed.
/// </summary>
public interface IContentStep
{
    /// <summary>
    /// The files that the step converts, as patterns below content/ such as "texts/*.txt". The * stands for any text,
    /// including "/". Empty if the step only needs code.
    /// </summary>
    IReadOnlyList<string> Sources { get; }

    /// <summary>Other files that the step reads. They are still copied, or converted by another step.</summary>
    IReadOnlyList<string> ReferencedFiles => [];

    /// <summary>If true, each source is built separately, so that a changed file only rebuilds itself.</summary>
    bool IsPerFile => false;

    /// <summary>Identifies the code of the step. Null if it may depend on any code of the builder.</summary>
    string CodeVersion => null;

    /// <summary>
    /// Creates the files. The same sources must always give the same files, so the result must not depend on dates,
    /// random numbers or the order of a hash table.
    /// </summary>
    void Build(IReadOnlyList<SourceFile> sources, ContentOutput output);
}
