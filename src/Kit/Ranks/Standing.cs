namespace Kit;

/// <summary>
/// A row of a ranking that stands on the wall itself. <c>k:Slab.Tone</c> colours its place; a medal in Picture replaces it.
/// </summary>
public class Standing : ListRow;
