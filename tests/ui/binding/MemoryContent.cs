/*
 * Serves a test's texts in place of content files: Initialize lists them in the catalog, and
 * ReadFile finds a text by the address of its location.
 */
namespace Korvo.Tests.UI;

using System.Text;
using Korvo.Engine;

/// <summary>Content that a test defines as texts, by file name.</summary>
public sealed class MemoryContent(params (string File, string Text)[] files) : IContentProvider
{
    /// <summary>
    /// The key has no extension, so "a.svg" and "a.xml" together would throw as duplicates.
    /// </summary>
    readonly Dictionary<string, string> _texts = files.ToDictionary(
        f => Path.GetFileNameWithoutExtension(f.File),
        f => f.Text
    );

    /// <summary>
    /// Stays empty until Initialize has run.
    /// </summary>
    public ContentCatalog Catalog { get; private set; } = ContentCatalog.Empty;

    public void Initialize()
    {
        var pack = new ContentPack("memory.bundle", 0, "", []);
        Catalog = new(
            files.Select(f => new ContentLocation(
                Path.GetFileNameWithoutExtension(f.File),
                Path.GetExtension(f.File),
                pack,
                ""
            ))
        );
    }

    public byte[] ReadFile(ContentLocation location) => Encoding.UTF8.GetBytes(_texts[location.Address]);

    public ContentFile ReadBuiltIn(string name) => null;
}
