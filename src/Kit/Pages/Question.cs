namespace Kit;

/// <summary>A tray without ribbon: one picture, one sentence, two keys with yes at the far side. Content stands above the keys.</summary>
public class Question : Asking;
