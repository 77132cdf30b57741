// What Workday itself says in further languages; employers' questions stay as they wrote them.
const words = {
  de: { "Apply Manually": "Manuell bewerben", "Autofill with Resume": "Mit Lebenslauf automatisch ausfüllen", "Use My Last Application": "Meine letzte Bewerbung verwenden",
    "Save and Continue": "Speichern und fortfahren", Submit: "Absenden", Back: "Zurück", Delete: "Löschen", "Select One": "Auswählen", "Add": "Hinzufügen", "Add Another": "Weitere hinzufügen",
    "Create Account": "Konto erstellen", "Sign In": "Anmelden", "Sign in with email": "Mit E-Mail anmelden", "My Information": "Meine Informationen", "My Experience": "Meine Erfahrung",
    "Work Experience": "Berufserfahrung", Education: "Ausbildung", Websites: "Webseiten", "Resume/CV": "Lebenslauf", Review: "Überprüfen", Home: "Privat", Mobile: "Mobil", Work: "Geschäftlich" },
  es: { "Apply Manually": "Solicitar manualmente", "Autofill with Resume": "Autocompletar con currículum", "Use My Last Application": "Usar mi última solicitud",
    "Save and Continue": "Guardar y continuar", Submit: "Enviar", Back: "Atrás", Delete: "Eliminar", "Select One": "Seleccionar", "Add": "Añadir", "Add Another": "Añadir otro",
    "Create Account": "Crear cuenta", "Sign In": "Iniciar sesión", "Work Experience": "Experiencia laboral", Education: "Educación", Websites: "Sitios web", "Resume/CV": "Currículum", Review: "Revisar",
    Home: "Casa", Mobile: "Móvil", Work: "Trabajo" },
  fr: { "Apply Manually": "Postuler manuellement", "Autofill with Resume": "Remplir automatiquement avec un CV", "Use My Last Application": "Utiliser ma dernière candidature",
    "Save and Continue": "Enregistrer et continuer", Submit: "Soumettre", Back: "Retour", Delete: "Supprimer", "Select One": "Sélectionner", "Add": "Ajouter", "Add Another": "Ajouter un autre",
    "Create Account": "Créer un compte", "Sign In": "Se connecter", "Work Experience": "Expérience professionnelle", Education: "Formation", Websites: "Sites Web", "Resume/CV": "CV", Review: "Vérifier",
    Home: "Domicile", Mobile: "Portable", Work: "Travail" },
};
