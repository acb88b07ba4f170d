namespace Game.Tests.Content;

/// <summary>All particles of an emitter are drawn with one texture.</summary>
public sealed class ParticleCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject made) =>
        from emitter in made is SceneObject root ? root.GetAllBelow<ParticleEmitter>(includeInactive: true) : []
        where emitter.Sprites.Select(static sprite => sprite.Texture).Distinct().Count() > 1
        select $"the sprites of {emitter} lie in several sheets: {string.Join(", ", emitter.Sprites.Select(static sprite => $"{sprite.Name} in {sprite.Texture.Name}"))}.";
}
